import type { TFunction } from 'i18next'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { EditScreenItem, EditScreenSheet } from './EditScreenItem'
import { type CardValues, useCardValues } from './useCardValues'

export type Text = (t: TFunction) => string

/** Something that a form asks for. */
export interface EditField {
  title: Text
  subtitle?: Text
  /** It is asked of who may change one of these; without them, of everybody. */
  permissions?: readonly string[]
  isAvailable?(values: CardValues): unknown
  isShort?: boolean
  input: ReactNode
}

export const permissionsOf = (fields: readonly EditField[]) => fields.flatMap(({ permissions }) => permissions ?? [])

export function EditFields({ fields }: { fields: readonly EditField[] }) {
  const { t } = useTranslation()
  const values = useCardValues()
  return (
    <EditScreenSheet>
      {fields
        .filter(
          ({ permissions, isAvailable }) =>
            (!permissions || permissions.some(values.getFeatureConstraintsForField)) && (!isAvailable || isAvailable(values)),
        )
        .map(({ title, subtitle, isShort, input }) => (
          <EditScreenItem key={title(t)} title={title(t)} subtitle={subtitle?.(t)} isShort={isShort}>
            {input}
          </EditScreenItem>
        ))}
    </EditScreenSheet>
  )
}

import type { TFunction } from 'i18next'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { EditScreenItem, EditScreenSheet } from './EditScreenItem'
import { type CardValues, useCardValues } from './useCardValues'

export type Text = (t: TFunction) => string

export interface EditField {
  title: Text
  subtitle?: Text
  /** The card fields that this input changes. The input is hidden from users who may not edit any of these fields. */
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

import { equal } from '@wry/equality'
import type { CustomSignupField, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTabSave } from '../settings/useGroupForm'
import { type EditedField, layOver, toEditedFields, toStoredFields } from './questionList'

export type ChangeFields = (change: (fields: EditedField[]) => EditedField[]) => void

type Stored = readonly CustomSignupField[] | null | undefined

interface Storage {
  /** The questions as the server has them now. */
  fetch(): Promise<Stored>
  save(fields: CustomSignupFieldInput[]): Promise<unknown>
}

/** Questions that somebody edits until the editor's button saves them. Unless something is unsaved they are shown as they are stored. */
export function useEditedFields(stored: Stored, { fetch, save }: Storage) {
  const [edited, setEdited] = useState<{ before: EditedField[]; fields: EditedField[] }>()
  const present = edited ?? { before: toEditedFields(stored), fields: toEditedFields(stored) }

  async function saveEdited() {
    const { fields, merged } = layOver(present.before, present.fields, await fetch())
    setEdited({ ...present, fields })
    await save(toStoredFields(merged))
    setEdited(undefined)
  }
  useTabSave(equal(present.before, present.fields) ? undefined : saveEdited)

  const change: ChangeFields = (makeNext) =>
    setEdited((latest) => {
      const { before, fields } = latest ?? present
      return { before, fields: makeNext(fields) }
    })
  return [present.fields, change] as const
}

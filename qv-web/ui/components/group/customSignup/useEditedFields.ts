import type { CustomSignupField, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useDraftState } from '../../editing/FormDraft'
import { useTabSave } from '../settings/useGroupForm'
import { type EditedField, toEditedFields, toPreviousFields, toStoredFields } from './questionList'

export type ChangeFields = (change: (fields: EditedField[]) => EditedField[]) => void

type Stored = readonly CustomSignupField[] | null | undefined

/**
 * Questions that are edited until the editor's button saves them, with their previous values. Without unsaved changes, the stored questions
 * are shown.
 */
export function useEditedFields(
  name: string,
  stored: Stored,
  save: (fields: CustomSignupFieldInput[], before: CustomSignupFieldInput[]) => Promise<unknown>,
) {
  const [edited, setEdited] = useDraftState<{ before: EditedField[]; fields: EditedField[] } | undefined>(name, undefined)
  const present = edited ?? { before: toEditedFields(stored), fields: toEditedFields(stored) }

  async function saveEdited() {
    await save(toStoredFields(present.fields), toPreviousFields(present.before))
    setEdited(undefined)
  }
  useTabSave(isSame(present.before, present.fields) ? undefined : saveEdited)

  const change: ChangeFields = (makeNext) =>
    setEdited((latest) => {
      const { before, fields } = latest ?? present
      return { before, fields: makeNext(fields) }
    })
  return [present.fields, change] as const
}

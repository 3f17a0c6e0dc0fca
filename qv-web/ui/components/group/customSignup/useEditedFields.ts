import type { CustomSignupField, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useDraftState } from '../../editing/FormDraft'
import { useTabSave } from '../settings/useGroupForm'
import { type EditedField, toEditedFields, toPreviousFields, toStoredFields } from './questionList'

export type ChangeFields = (change: (fields: EditedField[]) => EditedField[]) => void

type Stored = readonly CustomSignupField[] | null | undefined

/** The questions in an editor tab. Unsaved changes are kept in the draft until the editor's button saves them. */
export function useEditedFields(
  name: string,
  stored: Stored,
  save: (fields: CustomSignupFieldInput[], before: CustomSignupFieldInput[]) => Promise<unknown>,
) {
  const [edited, setEdited] = useDraftState<{ before: EditedField[]; fields: EditedField[] } | undefined>(name, undefined)
  const current = edited ?? { before: toEditedFields(stored), fields: toEditedFields(stored) }

  async function saveEdited() {
    await save(toStoredFields(current.fields), toPreviousFields(current.before))
    setEdited(undefined)
  }
  useTabSave(isSame(current.before, current.fields) ? undefined : saveEdited)

  const change: ChangeFields = (makeNext) =>
    setEdited((latest) => {
      const { before, fields } = latest ?? current
      return { before, fields: makeNext(fields) }
    })
  return [current.fields, change] as const
}

import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { createCtx } from 'qv-core/utilities/createCtx'
import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import { canUpdateField } from '../../card/cardPermissions'
import { useDraftChanges } from '../../editing/useDraftChanges'
import { useAction } from '../../generic/useAction'
import { type EditedGroup, type GroupFields, getChangedFields, getGroupUpdate, groupToUpdateInput } from './groupFields'

type Save = () => Promise<unknown>

/** Shorter names remain valid until they are changed. */
const MIN_NAME_LENGTH = 4

/** An admin's unsaved changes to a group. All other fields show the cached values, which include other people's edits. */
export function useGroupFormValue(group: EditedGroup, afterSave: () => void) {
  // Use the permissions from when the form was opened, so that a user who loses them still sees what they wrote.
  const [initialGroup] = useState(group)
  const stored = groupToUpdateInput(group)
  const { before, edited, change, forget } = useDraftChanges<GroupFields>(stored)
  const fields = { ...stored, ...edited }
  const changes = getChangedFields(before, edited)
  const isNameTooShort = 'name' in changes && (changes.name ?? '').trim().length < MIN_NAME_LENGTH
  const tabs = useTabSaves()
  const hasPayload = Object.keys(changes).length > 0 || tabs.hasUnsaved
  const [updateGroup] = useUpdateGroupMutation()

  const [handleSubmit, { isRunning, error }] = useAction(
    async () => {
      if (Object.keys(changes).length > 0) await updateGroup({ variables: getGroupUpdate(group, before, edited) })
      forget()
      await tabs.save()
      afterSave()
    },
    { showsError: true },
  )

  return {
    group,
    canChange: (member: string) => Boolean(canUpdateField(initialGroup, member)),
    getCurrentFieldValue: <Path extends keyof GroupFields>(path: Path) => fields[path],
    updateFieldValue: <Path extends keyof GroupFields>(path: Path, value: GroupFields[Path]) => change({ [path]: value }),
    isNameTooShort,
    hasPayload,
    canSave: hasPayload && !isNameTooShort,
    addTabSave: tabs.add,
    handleSubmit,
    isSaving: isRunning,
    failure: error,
  }
}

/** The save functions of tabs that manage their own state. */
function useTabSaves() {
  const [saves, setSaves] = useState<Save[]>([])
  const add = useCallback((save: Save) => {
    setSaves((others) => [...others, save])
    return () => setSaves((all) => all.filter((each) => each !== save))
  }, [])
  return {
    add,
    hasUnsaved: saves.length > 0,
    async save() {
      for (const save of saves) await save()
    },
  }
}

export type GroupForm = ReturnType<typeof useGroupFormValue>

export const [useGroupForm, GroupFormProvider] = createCtx<GroupForm>()

/** Makes the editor's button call `save` too. Pass undefined if nothing is unsaved. If `save` rejects, the editor stays open. */
export function useTabSave(save: Save | undefined) {
  const { addTabSave } = useGroupForm()
  const latest = useEffectEvent(() => save?.() ?? Promise.resolve())
  const isUnsaved = Boolean(save)
  useEffect(() => (isUnsaved ? addTabSave(() => latest()) : undefined), [isUnsaved, addTabSave])
}

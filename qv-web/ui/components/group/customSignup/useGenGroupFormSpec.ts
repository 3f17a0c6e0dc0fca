import { useAttachedCardMutation, useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { CustomSignupFieldInput, FormSpecificationSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useEffect, useEffectEvent } from 'react'
import type { EditedGroup } from '../settings/groupFields'
import { toEditedFields, toStoredFields } from './questionList'

const log = logger('useGenGroupFormSpec')

export const formOf = (fields: CustomSignupFieldInput[]): FormSpecificationSettingsInput => ({
  type: 'STANDARD',
  form: { fieldGroups: null, required: null, fields },
})

interface GroupWithQuestions {
  _id: string
  settings?: { customSignupFields?: Parameters<typeof toEditedFields>[0] } | null
}

/** Returns a function that creates a group's form card, from which forms with the group's questions are built. */
export function useFormSpecMaker() {
  const [attachCard] = useAttachedCardMutation()
  const [updateGroup] = useUpdateGroupMutation()
  return async function makeFormSpec({ _id, settings }: GroupWithQuestions) {
    const url = `group-formspec-${_id}`
    const formSpecificationSettings = formOf(toStoredFields(toEditedFields(settings?.customSignupFields)))
    // Continue if the card exists already: an earlier attempt may have created the card but failed to link the group to it.
    await attachCard({ variables: { url, type: 'formspec', body: '', formSpecificationSettings } }).catch((error) => log.warn(error))
    await updateGroup({ variables: { input: { _id, settings: { formSpecUrl: url } } } })
    return url
  }
}

/** Creates the group's form card when an admin opens the editor, if it is missing. */
export function useGenGroupFormSpec(group: EditedGroup, canChange: boolean) {
  const makeFormSpec = useFormSpecMaker()
  const makeMissing = useEffectEvent(() => {
    if (canChange && !group.settings?.formSpec) makeFormSpec(group).catch((error) => log.error('Update Group Formspec error', error))
  })
  useEffect(makeMissing, [])
}

/** Updates the form card when the questions have changed. */
export function useFormSpecUpdate(group: EditedGroup) {
  const makeFormSpec = useFormSpecMaker()
  const [updateCard] = useUpdateCardMutation()
  return async (fields: CustomSignupFieldInput[], before: CustomSignupFieldInput[]) => {
    try {
      const cardUrl = group.settings?.formSpec?.url ?? (await makeFormSpec(group))
      await updateCard({
        variables: { cardUrl, formSpecificationSettings: formOf(fields), before: { formSpecificationSettings: formOf(before) } },
      })
    } catch (error) {
      log.error('Update Group Formspec error', error)
    }
  }
}

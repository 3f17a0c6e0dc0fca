import { useAttachedCardMutation, useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { CustomSignupFieldInput, FormSpecificationSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { EditedGroup } from '../settings/groupFields'
import { toEditedFields, toStoredFields } from './questionList'

const log = logger('useGenGroupFormSpec')

export const formOf = (fields: CustomSignupFieldInput[]): FormSpecificationSettingsInput => ({
  type: 'STANDARD',
  form: { fieldGroups: null, required: null, fields },
})

/** Gives the group a card from which forms are built with its questions, and keeps that in step: the returned function writes it. */
export function useGenGroupFormSpec(group: EditedGroup) {
  const [attachCard] = useAttachedCardMutation()
  const [updateCard] = useUpdateCardMutation()
  const [updateGroup] = useUpdateGroupMutation()
  const making = useRef<Promise<string>>(undefined)

  async function make() {
    const url = `group-formspec-${group._id}`
    const formSpecificationSettings = formOf(toStoredFields(toEditedFields(group.settings?.customSignupFields)))
    // It may be there already, and only the group doesn't know it yet.
    await attachCard({ variables: { url, type: 'formspec', body: '', formSpecificationSettings } }).catch((error) => log.warn(error))
    await updateGroup({ variables: { input: { _id: group._id, settings: { formSpecUrl: url } } } })
    return url
  }
  const makeMissing = useEffectEvent(() => {
    if (group.settings?.formSpec) return
    making.current ??= make()
    making.current.catch((error) => {
      log.error('Update Group Formspec error', error)
      making.current = undefined
    })
  })
  useEffect(makeMissing, [])

  return async (fields: CustomSignupFieldInput[]) => {
    try {
      const cardUrl = group.settings?.formSpec?.url ?? (await (making.current ?? make()))
      await updateCard({ variables: { cardUrl, formSpecificationSettings: formOf(fields) } })
    } catch (error) {
      log.error('Update Group Formspec error', error)
    }
  }
}

import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGroupToEditLazyQuery } from 'qv-core/graphql/user/generated/queries'
import type { GroupTabProps } from '../screens'
import { CustomSignupForm } from './CustomSignupForm'
import { useEditedFields } from './useEditedFields'
import { useGenGroupFormSpec } from './useGenGroupFormSpec'

/** The questions that a group asks of those who join. */
export default function GroupFormController({ group }: GroupTabProps) {
  const [fetchGroup] = useGroupToEditLazyQuery({ fetchPolicy: 'network-only' })
  const [updateGroup] = useUpdateGroupMutation()
  const updateForm = useGenGroupFormSpec(group)

  const [fields, changeFields] = useEditedFields(group.settings?.customSignupFields, {
    async fetch() {
      const { data, error } = await fetchGroup({ variables: { _id: group._id } })
      if (error) throw error
      return data?.groupById?.settings?.customSignupFields
    },
    async save(customSignupFields) {
      await updateGroup({ variables: { input: { _id: group._id, settings: { customSignupFields } } } })
      await updateForm(customSignupFields)
    },
  })
  return <CustomSignupForm group={group} customSignupFields={fields} changeFields={changeFields} />
}

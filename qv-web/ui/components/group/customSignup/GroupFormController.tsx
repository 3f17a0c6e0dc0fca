import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import type { GroupTabProps } from '../screens'
import { CustomSignupForm } from './CustomSignupForm'
import { useEditedFields } from './useEditedFields'
import { useFormSpecUpdate } from './useGenGroupFormSpec'

/** The questions that a group asks new members. */
export default function GroupFormController({ group }: GroupTabProps) {
  const [updateGroup] = useUpdateGroupMutation()
  const updateForm = useFormSpecUpdate(group)

  const [fields, changeFields] = useEditedFields('questions', group.settings?.customSignupFields, async (customSignupFields, before) => {
    const { _id } = group
    const input = { _id, settings: { customSignupFields } }
    await updateGroup({ variables: { input, before: { _id, settings: { customSignupFields: before } } } })
    await updateForm(customSignupFields, before)
  })
  return <CustomSignupForm group={group} customSignupFields={fields} changeFields={changeFields} />
}

import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { use } from 'react'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFetchCard } from '../../card/useFetchCard'
import { CustomFieldCreator } from './CustomFieldCreator'
import { useEditedFields } from './useEditedFields'
import { formOf } from './useGenGroupFormSpec'

/** The questions that the platform asks all users. */
export default function UpdatePlatformSurvey() {
  const { data, error, refetch } = useFetchCard('root')
  const [updateCard] = useUpdateCardMutation()
  const { showToast } = use(ToastContext)
  const form = data?.cardByUrl?.platformSettings?.forms?.[0]

  const [fields, changeFields] = useEditedFields(
    'platform questions',
    form?.formSpecificationSettings?.form?.fields,
    async (all, before) => {
      const complete = all.filter(({ prompt }) => prompt?.trim()).map((field, index) => ({ ...field, index }))
      await updateCard({
        variables: {
          cardUrl: form?.formCardUrl,
          formSpecificationSettings: formOf(complete),
          before: { formSpecificationSettings: formOf(before) },
        },
      })
      showToast('Platform updated successfully', null, 6000)
      await refetch()
    },
  )
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />
  if (!form?.formSpecificationSettings) return null
  return <CustomFieldCreator customSignupFields={fields} changeFields={changeFields} newField={{ defaultComparator: 'MULTI_AND_POS' }} />
}

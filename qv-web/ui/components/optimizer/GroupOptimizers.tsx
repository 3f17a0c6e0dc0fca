import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { GetGroupCustomFields, useGetGroupCustomFieldsQuery } from 'qv-core/graphql/user/generated/queries'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import type { OptimizerProps } from './OptimizeForm'
import { getGroupSurveys } from './surveys'
import { UserOptimizers } from './UserOptimizers'

interface GroupOptimizersProps extends Pick<OptimizerProps, 'renderUnsaved'> {
  group: { _id: string }
}

/** Surveys about a group, which help the right people to find it. */
export default function GroupOptimizers({ group: { _id }, renderUnsaved }: GroupOptimizersProps) {
  const { data, error, refetch } = useGetGroupCustomFieldsQuery({ variables: { _id } })
  const [updateUser] = useUpdateUserMutation({ refetchQueries: [GetGroupCustomFields], awaitRefetchQueries: true })
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />

  return (
    <UserOptimizers
      groups={getGroupSurveys(data.groupById?.allSignupFields?.map(({ parentGroup }) => parentGroup))}
      answers={data.groupById?.profile?.customFields}
      subject="group"
      renderUnsaved={renderUnsaved}
      save={(answers, before) => updateUser({ variables: { _id, customFields: [answers], before: { _id, customFields: [before] } } })}
    />
  )
}

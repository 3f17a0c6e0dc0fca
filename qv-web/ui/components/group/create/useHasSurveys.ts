import { useGetGroupCustomFieldsQuery } from 'qv-core/graphql/user/generated/queries'
import { getGroupSurveys } from '../../optimizer/surveys'

/** Whether there are surveys that a group can answer about itself. False until they have loaded. */
export function useHasSurveys(groupId: string | undefined) {
  const { data } = useGetGroupCustomFieldsQuery({ variables: { _id: groupId ?? '' }, skip: !groupId })
  return getGroupSurveys(data?.groupById?.allSignupFields?.map(({ parentGroup }) => parentGroup)).length > 0
}

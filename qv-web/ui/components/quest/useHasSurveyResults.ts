import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'

/** Whether a group has answered questions about itself. */
export function useHasSurveyResults(groupId: string | undefined, isAsked: boolean) {
  const { data } = useGroupByIdQuery({ variables: { _id: groupId ?? '' }, skip: !groupId || !isAsked })
  return Boolean(data?.groupById?.profile?.customFields?.some((set) => set?.values?.length))
}

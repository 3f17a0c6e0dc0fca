import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'

/** Whether the group's profile has survey results: answers to sign-up questions about the group. */
export function useHasSurveyResults(groupId: string | undefined, isNeeded: boolean) {
  const { data } = useGroupByIdQuery({ variables: { _id: groupId ?? '' }, skip: !groupId || !isNeeded })
  return Boolean(data?.groupById?.profile?.customFields?.some((set) => set?.values?.length))
}

import { useSwitchActiveGroupMutation } from 'qv-core/graphql/user/generated/mutations'

/** Changes the user's active group. */
export function useSwitchGroup() {
  const [switchActiveGroup] = useSwitchActiveGroupMutation({ refetchQueries: ['GroupDashboard', 'GroupMembership', 'CurrentUserSimple'] })
  return (groupId: string) => switchActiveGroup({ variables: { groupId } })
}

import { useSwitchActiveGroupMutation } from 'qv-core/graphql/user/generated/mutations'

/** Makes a group the one that the person works in. */
export function useSwitchGroup() {
  const [switchActiveGroup] = useSwitchActiveGroupMutation({ refetchQueries: ['GroupDashboard', 'GroupMembership', 'CurrentUserSimple'] })
  return (groupId: string) => switchActiveGroup({ variables: { groupId } })
}

import { useGroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'

/** A group with its dashboards, channels and subgroups: first from the cache, then from the server. */
export function useGroupDashboard(groupId: string) {
  const { data, ...query } = useGroupDashboardQuery({
    variables: { _id: groupId },
  })
  const dashboardGroup = data?.groupById ?? undefined
  // Keeps the number of members and the viewer's own membership up to date.
  useOnUpdatedGroupMembershipSubscription({
    variables: { groupId },
    skip: !groupId,
    ignoreResults: true,
    onData({ client: { cache }, data: { data } }) {
      // The group was deleted. All lists drop it, and its page refetches.
      if (data && !data.groupMembershipUpdated) cache.evict({ id: cache.identify({ __typename: 'Group', _id: groupId }) })
    },
  })
  return { dashboardGroup, ...query }
}

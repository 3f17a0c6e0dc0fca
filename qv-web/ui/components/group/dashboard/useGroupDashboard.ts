import { useGroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'

/** A group with its dashboards, channels and subgroups: from the cache at once, then from the server. */
export function useGroupDashboard(groupId: string) {
  const { data, ...query } = useGroupDashboardQuery({
    variables: { _id: groupId },
  })
  const dashboardGroup = data?.groupById ?? undefined
  // The count of its people, and the reader's own place, follow whoever comes and goes.
  useOnUpdatedGroupMembershipSubscription({
    variables: { groupId },
    skip: !groupId,
    ignoreResults: true,
    onData({ client: { cache }, data: { data } }) {
      // The group was deleted: every list drops it, and its page asks again.
      if (data && !data.groupMembershipUpdated) cache.evict({ id: cache.identify({ __typename: 'Group', _id: groupId }) })
    },
  })
  return { dashboardGroup, ...query }
}

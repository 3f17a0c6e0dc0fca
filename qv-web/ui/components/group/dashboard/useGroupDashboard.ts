import { useGroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'

/** A group with its dashboards, channels and subgroups: from the cache at once, then from the server. */
export function useGroupDashboard(groupId: string) {
  const { data, ...query } = useGroupDashboardQuery({
    variables: { _id: groupId },
  })
  const dashboardGroup = data?.groupById ?? undefined
  // The count of its people follows whoever comes and goes. When it is the reader himself, so does what he may read.
  useOnUpdatedGroupMembershipSubscription({
    variables: { groupId },
    skip: !groupId,
    ignoreResults: true,
    onData({ data: { data: changed } }) {
      const isMember = changed?.groupMembershipUpdated?.currentUserIsMember
      if (dashboardGroup && isMember !== dashboardGroup.currentUserIsMember) query.refetch().catch(() => undefined)
    },
  })
  return { dashboardGroup, ...query }
}

import { useGroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'

/** A group with its dashboards, channels and subgroups: from the cache at once, then from the server. */
export function useGroupDashboard(groupId: string) {
  const { data, ...query } = useGroupDashboardQuery({
    variables: { _id: groupId },
  })
  return { dashboardGroup: data?.groupById ?? undefined, ...query }
}

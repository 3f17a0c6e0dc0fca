import { type DashboardGroup, isDashfeedEditor, isMemberOrAdmin, isPrivateGroup, isPublicGroup } from '../group'

export const DASHBOARD = 'DASHBOARD'
export const PUBLIC_DASHBOARD = 'PUBLIC_DASHBOARD'
export type DashfeedType = typeof DASHBOARD | typeof PUBLIC_DASHBOARD

type Feed = DashboardGroup['membersDashboard']

export interface DashfeedSelection {
  /** The chapter that has the dashboard's settings and gets new posts. */
  source?: DashboardGroup['membersDashboardSource']
  /** Null if there is nothing that non-members may see. */
  feed?: Feed | null
}

/** Which of a group's two dashboards the viewer sees. Its admins choose by `type`. */
export function chooseDashfeed(group: DashboardGroup, type: DashfeedType): DashfeedSelection {
  const publicDashboard: DashfeedSelection = { source: group.publicDashboardSource, feed: group.publicDashboard }
  const membersDashboard: DashfeedSelection = { source: group.membersDashboardSource, feed: group.membersDashboard }
  if (isDashfeedEditor(group)) return type === DASHBOARD ? membersDashboard : publicDashboard
  if (isMemberOrAdmin(group)) return membersDashboard
  if (!isPublicGroup(group) && !isPrivateGroup(group)) return {}
  if (group.publicDashboard?.results?.length) return publicDashboard
  return isPublicGroup(group) ? membersDashboard : { source: membersDashboard.source, feed: null }
}

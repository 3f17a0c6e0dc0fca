import type { CurrentUser } from 'qv-core/client/currentUser'
import { Navigate } from 'react-router'
import GroupDashboardView from '../../components/group/dashboard/GroupDashboardView'

/** The group in which the person works at the moment. */
export default function ActiveGroupPage({ loggedInUser }: { loggedInUser: CurrentUser | null }) {
  const group = loggedInUser?.activeGroup
  if (!group) return <Navigate to="/newsfeed" replace />
  return (
    <div className="group-dashboard-content-wrapper">
      <GroupDashboardView group={group} />
    </div>
  )
}

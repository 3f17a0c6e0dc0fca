import { Navigate } from 'react-router'
import GroupDashboardView from '../../components/group/dashboard/GroupDashboardView'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import type { PageProps } from '../pageProps'

/** The user's active group. */
export default function ActiveGroupPage({ loggedInUser, userDataState }: PageProps) {
  if (!loggedInUser && userDataState.loading) return <LoadingIndicator />
  if (!loggedInUser && userDataState.error) return <LoadFailure {...userDataState} />
  const group = loggedInUser?.activeGroup
  if (!group) return <Navigate to="/newsfeed" replace />
  return (
    <div className="group-dashboard-content-wrapper">
      <GroupDashboardView group={group} />
    </div>
  )
}

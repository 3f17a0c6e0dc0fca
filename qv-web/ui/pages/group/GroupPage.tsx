import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { useParams } from 'react-router'
import GroupDashboardView from '../../components/group/dashboard/GroupDashboardView'
import { LockedGroup } from '../../components/group/dashboard/LockedGroup'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import './GroupPage.css'

/** The group that the address names. */
export default function GroupPage() {
  const { groupId = '' } = useParams()
  const { data, loading, error } = useGroupByIdQuery({
    variables: { _id: groupId },
  })
  const group = data?.groupById
  return (
    <div className="group-dashboard-content-wrapper">
      <LoaderBar isLoading={loading} error={error} />
      {group && <GroupDashboardView group={group} baseUrl={`/g/${groupId}`} />}
      {!group && !loading && (
        <div className="missing-group">
          <LockedGroup />
        </div>
      )}
    </div>
  )
}

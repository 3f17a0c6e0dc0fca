import { useGetEngagementFiltersQuery } from 'qv-core/graphql/analytics/generated/queries'
import { useGetPledgesForGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { toProgressiveJpeg } from 'qv-core/services/files/fileCdn'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { SkeletonList } from '../../../dsc/feedback/SkeletonList'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { AnalyticsOverviewBlock } from './AnalyticsOverviewBlock'
import { type AnalysedGroup, getGroupEngagementView, getMemberEngagementView, getPledgeEngagementView } from './analyticsViews'
import './GroupAnalyticsDashboard.css'

/** A group's analytics, for its admins. */
export default function GroupAnalyticsDashboard({ group }: { group: AnalysedGroup }) {
  const variables = { groupId: group._id }
  const pledges = useGetPledgesForGroupQuery({ variables })
  const engagement = useGetEngagementFiltersQuery({ variables })
  const filters = engagement.data?.getEngagementFilters
  const error = (!engagement.data && engagement.error) || (!pledges.data && pledges.error)
  const name = group.profile?.full_name

  function content() {
    if (error) return <LoadFailure error={error} retry={() => Promise.all([pledges.refetch(), engagement.refetch()])} />
    if (!engagement.data || !pledges.data) return <SkeletonList />
    const views = [
      ...(pledges.data.getPledgesForGroup ?? []).map((pledge) => getPledgeEngagementView(group, pledge)),
      getMemberEngagementView(group),
      getGroupEngagementView(group, filters),
    ]
    return views.map((view) => (
      <ErrorBoundary key={view.scope.cardUrl ?? view.overview.unit}>
        <AnalyticsOverviewBlock view={view} filters={filters} />
      </ErrorBoundary>
    ))
  }

  return (
    <div className="group-analytics">
      <ImageSetBackground
        className="group-analytics-cover"
        src={toProgressiveJpeg(group.profile?.coverPhoto) || getDefaultCoverImage(name)}
      >
        <h1>{name}</h1>
      </ImageSetBackground>
      <div className="group-analytics-blocks">{content()}</div>
    </div>
  )
}

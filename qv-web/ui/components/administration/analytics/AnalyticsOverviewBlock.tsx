import { formatCount } from 'qv-core/utilities/numbers'
import { useState } from 'react'
import { ChevronRightIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { FullScreenController } from '../../../dsc/overlay/FullScreenController'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { AnalyticsDetailsOverlay } from './AnalyticsDetailsOverlay'
import type { AnalyticsView } from './analyticsViews'
import type { EngagementFilterData } from './listViews'

interface AnalyticsOverviewBlockProps {
  view: AnalyticsView
  filters: EngagementFilterData | null | undefined
}

/** One topic of a group's analytics; a click opens its details. */
export function AnalyticsOverviewBlock({ view, filters }: AnalyticsOverviewBlockProps) {
  const [detailsOpen, setDetailsOpen] = useState(false)
  const [detailsHidden, setDetailsHidden] = useState(false)
  const { image, sourceTitle, title, totalNumber, unit } = view.overview
  return (
    <>
      <button type="button" className="analytics-overview-block" onClick={() => setDetailsOpen(true)}>
        <Avatar name={sourceTitle} picture={image} size={72} isPerson={false} />
        <strong className="analytics-overview-title">{title}</strong>
        <span className="analytics-overview-total">
          <strong>{formatCount(totalNumber)}</strong>
          {unit}
        </span>
        <ChevronRightIcon />
      </button>
      <FullScreenController open={detailsOpen} setOpen={setDetailsOpen} hide={detailsHidden} title={title}>
        {detailsOpen && (
          <ErrorBoundary>
            <AnalyticsDetailsOverlay view={view} filters={filters} setViewDetailsOverlayHidden={setDetailsHidden} />
          </ErrorBoundary>
        )}
      </FullScreenController>
    </>
  )
}

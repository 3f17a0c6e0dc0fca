import { formatCount } from 'qv-core/utilities/numbers'
import { useState } from 'react'
import { Avatar } from '../../../dsc/image/Avatar'
import type { AnalyticsView } from './analyticsViews'
import { TimeWindowPicker } from './ChoicePicker'
import { EngagementTile } from './EngagementTile'
import type { EngagementFilterData } from './listViews'
import { PledgeKeySelector } from './PledgeKeySelector'
import { getDashboardTimeWindows } from './timeWindows'

interface AnalyticsDetailsOverlayProps {
  view: AnalyticsView
  filters: EngagementFilterData | null | undefined
  setViewDetailsOverlayHidden(hidden: boolean): void
}

/** The details of an analytics view, with one time window for all tiles. */
export function AnalyticsDetailsOverlay({ view, filters, setViewDetailsOverlayHidden }: AnalyticsDetailsOverlayProps) {
  const [selectedKeyId, setSelectedKeyId] = useState('')
  const [timeWindowId, setTimeWindowId] = useState('all-time')
  const { image, title, totalNumber, unit, pledgeCard } = view.overview
  const windows = getDashboardTimeWindows()
  const timeWindow = windows.find(({ id }) => id === timeWindowId)!
  const taskSelected = pledgeCard?.pledgeItems?.pledges?.find(({ _id }) => _id === (selectedKeyId || view.scope.keyId))

  return (
    <div className="analytics-details">
      <header className="analytics-details-header">
        <Avatar name={title} picture={image} size={56} isPerson={false} />
        <span className="analytics-details-total">
          <strong>{formatCount(totalNumber)}</strong> {unit}
        </span>
        <PledgeKeySelector pledgeCard={pledgeCard} taskSelected={taskSelected} setKeyId={setSelectedKeyId} />
        <TimeWindowPicker windows={windows} selected={timeWindow} onChange={setTimeWindowId} />
      </header>
      <div className="analytics-tiles">
        {view.tiles.map((tile) => (
          <EngagementTile
            key={tile.displayName}
            view={view}
            tile={tile}
            filters={filters}
            taskSelected={taskSelected}
            setKeyId={setSelectedKeyId}
            windows={windows}
            timeWindow={timeWindow}
            setTimeWindowId={setTimeWindowId}
            setViewDetailsOverlayHidden={setViewDetailsOverlayHidden}
          />
        ))}
      </div>
    </div>
  )
}

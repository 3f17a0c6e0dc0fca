import { formatCount, formatPercentChange, statsChangeClass } from 'qv-core/utilities/numbers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { FullScreenController } from '../../../dsc/overlay/FullScreenController'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import type { AnalyticsTile, AnalyticsView } from './analyticsViews'
import { ChangeIcon } from './ChangeIcon'
import { EngagementFilterMenu } from './EngagementFilterMenu'
import { EngagementListPanel } from './EngagementListPanel'
import './EngagementTile.css'
import { DEFAULT_CHOICE, findListView, getChange, getEngagementInputs, getHeadline } from './engagementJob'
import { LeadingRows } from './LeadingRows'
import { type EngagementFilterData, getEngagementListViews } from './listViews'
import type { PledgeTask } from './PledgeKeySelector'
import type { TimeWindow } from './timeWindows'
import { useEngagementJobs } from './useEngagementJobs'

export interface EngagementTileProps {
  view: AnalyticsView
  tile: AnalyticsTile
  filters: EngagementFilterData | null | undefined
  taskSelected?: PledgeTask
  setKeyId(id: string): void
  windows: TimeWindow[]
  timeWindow: TimeWindow
  setTimeWindowId(id: string): void
  setViewDetailsOverlayHidden(hidden: boolean): void
}

/** A number with the top entries behind it; a click opens the full list. */
export function EngagementTile(props: EngagementTileProps) {
  const { view, tile, filters, taskSelected, timeWindow, setViewDetailsOverlayHidden } = props
  const { t } = useTranslation()
  const [listOpen, setListOpen] = useState(false)
  const [filterMenuOpen, setFilterMenuOpen] = useState(false)
  const [choice, setChoice] = useState(DEFAULT_CHOICE)

  const listView = findListView(getEngagementListViews(t, filters), view, tile)
  const scope = taskSelected ? { ...view.scope, keyId: taskSelected._id } : view.scope
  const { job, before, error, refetch } = useEngagementJobs(getEngagementInputs(listView, scope, choice, timeWindow))
  const headline = getHeadline(tile, job)
  const change = getChange(headline, getHeadline(tile, before))
  const changeClass = statsChangeClass(change)

  function showList(open: boolean) {
    setListOpen(open)
    setViewDetailsOverlayHidden(open)
    if (!open) setChoice(DEFAULT_CHOICE)
  }

  return (
    <>
      {error ? (
        <div className="engagement-tile">
          <span className="engagement-tile-name">{tile.displayName}</span>
          <LoadFailure error={error} retry={refetch} />
        </div>
      ) : (
        <button type="button" className="engagement-tile" onClick={() => showList(true)}>
          <span className="engagement-tile-name">{tile.displayName}</span>
          {job ? <strong className="engagement-tile-count">{formatCount(headline)}</strong> : <LoadingIndicator shape="line" />}
          <span className="engagement-tile-change">
            <span className={changeClass}>
              <ChangeIcon change={change} /> {formatPercentChange(change)}
            </span>{' '}
            {timeWindow.label}
          </span>
          <LeadingRows rows={job?.data?.results ?? []} isCompared={!tile.disableComparison} />
          <span className="engagement-tile-action">View Details</span>
        </button>
      )}
      <FullScreenController
        open={listOpen}
        setOpen={showList}
        hide={filterMenuOpen}
        title={
          <button type="button" className="engagement-list-back" onClick={() => showList(false)}>
            {tile.displayName} {'\u00a0▾'}
          </button>
        }
      >
        {listOpen && (
          <ErrorBoundary>
            <EngagementListPanel
              {...props}
              listView={listView}
              choice={choice}
              job={job}
              error={error}
              refetch={refetch}
              change={change}
              openFilterMenu={() => setFilterMenuOpen(true)}
            />
          </ErrorBoundary>
        )}
      </FullScreenController>
      {listOpen && (
        <FullScreenController open={filterMenuOpen} setOpen={setFilterMenuOpen} title="Filter & Sort">
          <EngagementFilterMenu listView={listView} choice={choice} setChoice={setChoice} />
        </FullScreenController>
      )}
    </>
  )
}

import type { TFunction } from 'i18next'
import { formatCount } from 'qv-core/utilities/numbers'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { PreferencesIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { Row } from '../../../dsc/list/Row'
import { ChangeIcon } from './ChangeIcon'
import { TimeWindowPicker } from './ChoicePicker'
import './EngagementListPanel.css'
import type { EngagementTileProps } from './EngagementTile'
import { type EngagementJob, type EngagementRow, getBar, type ListChoice, resolveChoice } from './engagementJob'
import { type EngagementListView, getCountryName } from './listViews'
import { PledgeKeySelector } from './PledgeKeySelector'
import { RowPicture } from './RowPicture'

interface EngagementListPanelProps extends EngagementTileProps {
  listView: EngagementListView
  choice: ListChoice
  job: EngagementJob | null | undefined
  error: unknown
  refetch(): unknown
  change: number | null
  openFilterMenu(): void
}

/** The full list of people or things behind a tile's number. */
export function EngagementListPanel(props: EngagementListPanelProps) {
  const { view, tile, listView, choice, job, error, refetch, change, windows, timeWindow, openFilterMenu } = props
  const { t } = useTranslation()
  const { image, title, unit, pledgeCard } = view.overview
  const { filter, subfilter, sort } = resolveChoice(listView, choice)
  const totalText = tile.engagementType ? `${job?.aggregationCount ?? 0} Active ${unit}` : `${job?.engagementCount ?? 0} Total ${unit}`
  const subtitle = [tile.disableComparison || !job ? '' : totalText, ...(subfilter ? [filter?.name, subfilter.name] : []), sort.name]

  function rows() {
    if (error) return <LoadFailure error={error} retry={refetch} />
    if (!job) return <LoadingIndicator shape="rows" />
    const results = job.data?.results ?? []
    const maxCount = Math.max(0, ...results.map(({ count }) => count ?? 0))
    if (results.length === 0)
      return (
        <EmptyState
          type="nocontent"
          declaration={t('common:global.introContentErr.no_analytics.declaration', 'Nothing to count yet')}
          instruction={t('common:global.introContentErr.no_analytics.instruction', 'Try a longer period or another filter.')}
        />
      )
    return (
      <ul className="engagement-rows">
        {results.map((row) => (
          <EngagementListRow key={row._id} row={row} maxCount={tile.disableComparison ? undefined : maxCount} />
        ))}
      </ul>
    )
  }

  return (
    <div className="engagement-list">
      <header className="engagement-list-header">
        <Avatar name={title} picture={image} size={56} isPerson={false} />
        <button type="button" className="engagement-list-about" onClick={openFilterMenu}>
          <strong>{title}</strong>
          <span>{subtitle.filter(Boolean).join(' • ')}</span>
        </button>
        <IconButton label="Filter & Sort" onClick={openFilterMenu}>
          <PreferencesIcon />
        </IconButton>
      </header>
      <div className="engagement-list-controls">
        <PledgeKeySelector pledgeCard={pledgeCard} taskSelected={props.taskSelected} setKeyId={props.setKeyId} />
        <TimeWindowPicker windows={windows} selected={timeWindow} onChange={props.setTimeWindowId} />
        {job && (
          <strong className="engagement-list-count">
            <ChangeIcon change={change} /> {formatCount(tile.engagementType ? job.engagementCount : job.aggregationCount)}
          </strong>
        )}
      </div>
      {rows()}
    </div>
  )
}

const KINDS = {
  EngagementDataUser: ['user', 'Member'],
  EngagementDataGroup: ['group', 'Group'],
  EngagementDataNation: ['nation', 'Nation'],
  EngagementDataRecruit: ['recruit', 'Recruit'],
} as const

const getEngagementRowTitle = (t: TFunction, { __typename, name }: EngagementRow) =>
  __typename === 'EngagementDataNation' && name ? getCountryName(t, name) : name

function EngagementListRow({ row, maxCount }: { row: EngagementRow; maxCount?: number }) {
  const { t } = useTranslation()
  const [kind, defaultText] = KINDS[row.__typename]
  const bar = maxCount === undefined ? undefined : getBar(row.count ?? 0, maxCount)
  return (
    <Row
      element="li"
      picture={<RowPicture row={row} size={44} />}
      end={<strong className="engagement-row-count">{formatCount(row.count)}</strong>}
    >
      <strong>{getEngagementRowTitle(t, row)}</strong>
      <small>{t(`common:analytics.groups.engagement_display.${kind}`, defaultText)}</small>
      {bar && (
        <span className="engagement-row-track">
          <span className={`engagement-row-bar ${bar.level}`} style={{ width: `${bar.width}%` }} />
        </span>
      )}
    </Row>
  )
}

import type { RunPledgeEngagementJobQuery } from 'qv-core/graphql/analytics/generated/queries'
import type { EngagementFilterInput, EngagementInput } from 'qv-core/graphql/generated/schemaTypes'
import { percentChange } from 'qv-core/utilities/numbers'
import type { AnalyticsTile, AnalyticsView } from './analyticsViews'
import type { EngagementListView } from './listViews'
import type { TimeWindow } from './timeWindows'

export type EngagementJob = NonNullable<RunPledgeEngagementJobQuery['runEngagementJob']>
export type EngagementRow = NonNullable<NonNullable<EngagementJob['data']>['results']>[number]

/** The filter and sort order that the user has chosen for a list. */
export interface ListChoice {
  mainFilterId: string
  subFilterId: string
  sortId: string
}
export const DEFAULT_CHOICE: ListChoice = { mainFilterId: '', subFilterId: '', sortId: '' }

export function findListView(listViews: EngagementListView[], view: AnalyticsView, tile: AnalyticsTile): EngagementListView {
  const engagementType = tile.engagementType ?? view.engagementType
  const aggregationType = tile.aggregationType ?? view.aggregationType
  return listViews.find((each) => each.engagementType === engagementType && each.aggregationType === aggregationType)!
}

export function resolveChoice({ filterOptions, sortOptions }: EngagementListView, { mainFilterId, subFilterId, sortId }: ListChoice) {
  const filter = filterOptions.find(({ _id }) => _id === mainFilterId)
  const subfilter = filter?.subfilters.find(({ _id }) => _id === subFilterId)
  return { filter, subfilter, sort: sortOptions.find(({ _id }) => _id === sortId) ?? sortOptions[0]! }
}

/** The query input of a tile. If the time window has a previous period to compare with, the second input queries that period. */
export function getEngagementInputs(
  listView: EngagementListView,
  scope: EngagementInput['scope'],
  choice: ListChoice,
  { filter: currentPeriod, deltaFilter: previousPeriod }: TimeWindow,
): [current: EngagementInput, comparison?: EngagementInput] {
  const { filter, subfilter, sort } = resolveChoice(listView, choice)
  const chosenFilters = subfilter && filter?.getFilterQuery ? [filter.getFilterQuery(subfilter)] : []
  const getInput = (period: EngagementFilterInput | undefined): EngagementInput => ({
    engagementType: listView.engagementType,
    aggregationType: listView.aggregationType,
    scope,
    filters: period ? [...chosenFilters, period] : chosenFilters,
    sort: { type: sort.type, order: sort.order },
    limit: 100,
    cursor: null,
  })
  return previousPeriod ? [getInput(currentPeriod), getInput(previousPeriod)] : [getInput(currentPeriod)]
}

/** The number on a tile. It counts actions if the tile has an engagement type, and participants if not. */
export const getHeadline = ({ engagementType }: AnalyticsTile, job: EngagementJob | null | undefined) =>
  Math.max(0, (engagementType ? job?.engagementCount : job?.aggregationCount) ?? 0)

/** The relative change, or null if there is nothing to compare with. */
export const getChange = (headline: number, before: number) => (before > 0 ? percentChange(before, headline) : null)

export function getBar(count: number, maxCount: number) {
  const width = maxCount > 0 ? Math.min(100, Math.max(0, (count / maxCount) * 100)) : 0
  return { width, level: width >= 66 ? 'high' : width > 33 ? 'medium' : 'low' }
}

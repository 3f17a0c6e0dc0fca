import type { TFunction } from 'i18next'
import type { EngagementFilterInput } from 'qv-core/graphql/generated/schemaTypes'

export interface TimeWindow {
  id: string
  label: string
  filter?: EngagementFilterInput
  /** The preceding period of the same length. */
  deltaFilter?: EngagementFilterInput
}

/** The start of the day that was `days` days ago, as a timestamp in ms. */
export function daysAgoStart(days: number): string {
  const now = new Date()
  return String(new Date(now.getFullYear(), now.getMonth(), now.getDate() - days).getTime())
}

const since = (days: number): EngagementFilterInput => ({ type: 'TIME_WINDOW', startDate: daysAgoStart(days) })

const DASHBOARD_WINDOWS = [
  { id: 'yesterday', label: 'Since Yesterday', days: 1 },
  { id: 'last-week', label: 'Last Week', days: 7 },
  { id: 'last-month', label: 'Last Month', days: 30 },
  { id: 'last-year', label: 'Last Year', days: 365 },
]

export const getDashboardTimeWindows = (): TimeWindow[] => [
  { id: 'all-time', label: 'All Time' },
  ...DASHBOARD_WINDOWS.map(({ id, label, days }) => ({
    id,
    label,
    filter: since(days),
    deltaFilter: { ...since(2 * days), endDate: daysAgoStart(days) },
  })),
]

export const getPledgeStatsTimeWindows = (t: TFunction): TimeWindow[] => [
  { id: 'all-time', label: t('common:global.timespans.all_time', 'All time') },
  { id: 'last-month', label: t('common:global.timespans.thirty_days', 'Last 30 days'), filter: since(30) },
  { id: 'today', label: t('common:global.timespans.today', 'Today'), filter: since(1) },
]

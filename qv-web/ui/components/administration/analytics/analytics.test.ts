import type { TFunction } from 'i18next'
import { afterEach, expect, test, vi } from 'vitest'
import { type AnalyticsTile, getMemberEngagementView, getPledgeEngagementView, type PledgeCard } from './analyticsViews'
import { DEFAULT_CHOICE, findListView, getBar, getChange, getEngagementInputs, getHeadline } from './engagementJob'
import { buildEngagementFilterMenu, getEngagementListViews } from './listViews'
import { daysAgoStart, getDashboardTimeWindows } from './timeWindows'

const t = ((_key: string, text: string) => text) as unknown as TFunction
const group = { _id: 'river', profile: { full_name: 'River' }, totalMembers: 3 } as Parameters<typeof getMemberEngagementView>[0]
const filters = { __typename: 'EngagementFilters' as const, nations: ['DE'], groups: [], pledgeCards: [], recruiters: [] }
const windowOf = (id: string) => getDashboardTimeWindows().find((window) => window.id === id)!

afterEach(() => vi.useRealTimers())

test('a period of the statistics starts at midnight and is compared with an equally long period before it', () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 20, 0, 30) })
  const midnight = (day: number) => String(new Date(2024, 4, day).getTime())
  expect(daysAgoStart(1)).toBe(midnight(19))
  expect(windowOf('last-week')).toMatchObject({
    filter: { startDate: midnight(13) },
    deltaFilter: { startDate: midnight(6), endDate: midnight(13) },
  })
})

test('a statistics tile uses the chosen filter and sort order for both the current and the previous period', () => {
  const view = getMemberEngagementView(group)
  const listView = findListView(getEngagementListViews(t, filters), view, view.tiles[0]!)
  const choice = { mainFilterId: 'NATION', subFilterId: 'DE', sortId: 'a-z' }
  const inputs = getEngagementInputs(listView, view.scope, choice, windowOf('last-week'))
  expect(inputs).toHaveLength(2)
  for (const input of inputs)
    expect(input).toMatchObject({
      engagementType: 'COMMENTS',
      aggregationType: 'USERS',
      filters: [{ type: 'NATION', values: ['DE'] }, { type: 'TIME_WINDOW' }],
      sort: { type: 'NAME', order: 'ASC' },
    })
  // A subfilter that belongs to another filter is ignored.
  const [all, ...comparison] = getEngagementInputs(listView, view.scope, { ...choice, mainFilterId: 'GROUP' }, windowOf('all-time'))
  expect([all.filters, comparison]).toEqual([[], []])
})

test('the filter menu of the statistics lists a group without a nickname by its full name', () => {
  const groups = [{ _id: 'net', profile: { full_name: 'Net Menders' } }]
  const menu = buildEngagementFilterMenu(t, { ...filters, groups } as unknown as typeof filters)
  expect(menu.GROUP!.subfilters).toEqual([{ _id: 'net', name: 'Net Menders' }])
})

test('every statistics tile has a matching list view', () => {
  const views = [
    getMemberEngagementView(group),
    getPledgeEngagementView(group, { url: 'plant', pledgeItems: { pledges: [] } } as unknown as PledgeCard),
  ]
  const listViews = getEngagementListViews(t, undefined)
  const sorts = views.flatMap((view) => view.tiles.map((tile) => findListView(listViews, view, tile).sortOptions[0]!.name))
  expect(sorts).toEqual(['Most Comments', 'Most Votes', 'Most Posts', 'Most Pledges', 'Most Pledges', 'Most Pledges', 'A-Z'])
  expect(getEngagementInputs(listViews[0]!, views[1]!.scope, DEFAULT_CHOICE, windowOf('all-time'))[0].scope.keyId).toBeUndefined()
})

test('if a pledge links to a card with its tasks, its statistics are those of that card', () => {
  const tasks = { __typename: 'AliasItem', url: 'tasks', item: { pledgeItems: { totalPledges: 4, pledges: [{ _id: 'bag' }] } } }
  const { overview, scope } = getPledgeEngagementView(group, {
    title: 'Half an hour',
    url: 'pledge',
    aliases: [tasks],
  } as unknown as PledgeCard)
  expect([overview.title, overview.totalNumber, scope]).toEqual(['Half an hour', 4, { type: 'PLEDGE_KEY', cardUrl: 'tasks', keyId: 'bag' }])
})

test.each([
  [150, 100, 0.5],
  [150, 200, -0.25],
  [50, 0, null],
  [0, 50, null],
])('getChange for a count of %i after a previous count of %i is %s', (current, previous, change) =>
  expect(getChange(current, previous)).toBe(change),
)

test.each([
  [50, 50, 100, 'high'],
  [30, 50, 60, 'medium'],
  [10, 50, 20, 'low'],
  [33, 100, 33, 'low'],
  [66, 100, 66, 'high'],
  [0, 0, 0, 'low'],
])('the bar for %i of %i has a width of %i and the level "%s"', (count, maxCount, width, level) =>
  expect(getBar(count, maxCount)).toEqual({ width, level }),
)

test('a negative count is shown as 0', () => {
  const tile: AnalyticsTile = { displayName: 'Posts', engagementType: 'POSTS' }
  expect(getHeadline(tile, { engagementCount: -2, aggregationCount: 9 } as Parameters<typeof getHeadline>[1])).toBe(0)
})

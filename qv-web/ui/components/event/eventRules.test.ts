import type { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getEventLocationInfo } from './eventLocation'
import { type EventDateFilter, type EventSortOrder, getActiveEventFilters, getEventSortLabel } from './filter/eventFilters'
import { getCardRsvpStatus, getRsvpLabel, getRsvpLink, getRsvpMenuItems } from './rsvp'
import { formatUserSubtitle, userToSpeaker } from './speaker'
import { getTicketPriceRange } from './ticketPrices'

test('getActiveEventFilters returns the filters that are set', () => {
  expect(getActiveEventFilters({ search: '', location: { formatted_address: '' }, locationType: 'all' })).toEqual([])
  expect(getActiveEventFilters({ search: 'tree', location: { formatted_address: 'Delft' }, locationType: 'virtual' })).toEqual([
    'search',
    'location',
    'locationType',
  ])
})

test.each<[string, EventSortOrder, EventDateFilter]>([
  ['Recently published', 'recently_published', 'all_events'],
  ['Soonest First', 'date_ascending', 'today'],
  ['Furthest Out', 'date_descending', 'upcoming_events'],
  ['Most Recent', 'date_descending', 'past_events'],
  ['Oldest Last', 'date_descending', 'all_events'],
])('getEventSortLabel returns "%s" for the order %s and the filter %s', (label, order, filter) => {
  expect(getEventSortLabel(order, filter, (_key, english) => english)).toBe(label)
})

test('the map link of a venue uses its coordinates, or else its address', () => {
  const location = { formatted_address: 'Mill Lane 1 & 2', location: { coordinates: [4.35, 0] } }
  expect(getEventLocationInfo({ venue: { location } }).googleMapsLink).toMatch(/loc:0\+4\.35$/)
  expect(getEventLocationInfo({ venue: { location: { ...location, location: null } } }).googleMapsLink).toMatch(
    /loc:Mill%20Lane%201%20%26%202$/,
  )
})

test.each([
  ['Canada', { country: 'Canada' }],
  ['Boston, USA', { city: 'Boston' }],
  [
    'River Trust • Delft, ZH, Netherlands',
    { organization: { name: 'River Trust' }, location: { city: 'Delft', state: 'ZH', country: 'Netherlands' } },
  ],
  ['https://noor.example', { website: 'https://noor.example' }],
  ['River Trust', { organization: { name: 'River Trust' } }],
  [null, {}],
])('formatUserSubtitle returns %s for %j', (subtitle, profile) => {
  expect(formatUserSubtitle(profile)).toBe(subtitle)
})

test('userToSpeaker copies the profile of an account', () => {
  const profile = { full_name: 'Noor Bakker', short_bio: null, picture: 'https://example.org/noor.jpg' }
  expect(userToSpeaker({ _id: '1', profile })).toEqual({
    _id: '1',
    name: 'Noor Bakker',
    bio: '',
    profileThumb: { image: 'https://example.org/noor.jpg' },
  })
})

test.each([
  ['town.example/guests', 'town.example/guests'],
  ['Call 555 1234', undefined],
  ['Email ann@example.org', undefined],
  ['n/a', undefined],
  ['', undefined],
])('with %j in the field for the RSVP link, people answer on the page %s', (rsvpLink, page) =>
  expect(getRsvpLink({ eventOverviewDetails: { rsvpLink } })).toBe(page),
)

const usd = (...prices: number[]) => prices.map((price) => ({ price, currency: 'USD' }))

test.each([
  ['', [], false],
  ['$15', usd(1500, 1500), false],
  ['$10 - $26', usd(2550, 1000), false],
  ['$10 - $26', usd(10, 25.5), true],
  ['€1,500', [{ price: 1500, currency: 'EUR' }], false],
])('getTicketPriceRange returns "%s" for %j', (label, products, isRaw) => {
  expect(getTicketPriceRange(products, isRaw, 'en-US')).toBe(label)
})

test('a legacy RSVP status counts as its current equivalent', () => {
  const english = (_key: string, text: string) => text
  const status = getCardRsvpStatus({ eventAttendance: [{ status: 'YES_ATTENDING', user: { _id: 'noor' } }] }, { _id: 'noor' })
  expect(getRsvpLabel(status, english)).toBe('Going')
  const chosen: string[] = []
  const items = getRsvpMenuItems(status, (choice) => chosen.push(choice), english)
  for (const { onClick } of items) onClick?.(0, '')
  expect(chosen).toEqual(['GOING', 'INTERESTED', 'NOT_GOING'])
  expect(items.map(({ selected }) => selected)).toEqual([true, false, false])
  expect(getRsvpLabel(getCardRsvpStatus({}, null), english)).toBe('RSVP')
  const offered = (...allowed: GroupAction[]) => getRsvpMenuItems(status, () => {}, english, allowed).map(({ title }) => title)
  expect([offered('leaveGroup'), offered('expressInterest', 'respondNotGoing')]).toEqual([['Going'], ['Going', 'Interested', 'Not Going']])
})

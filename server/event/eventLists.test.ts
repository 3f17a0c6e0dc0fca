import { RSVPToEvent, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { GetEventsInMyGroups, GetMyEvents } from 'qv-core/graphql/card/generated/queries'
import { ExpressInterestInGroup } from 'qv-core/graphql/user/generated/mutations'
import { expect, test } from 'vitest'
import { addCard } from '../card/tree'
import { notifications } from '../notification/notificationRecords'
import { type CardRecord, groups } from '../store/records'
import { ask } from '../testing/api'
import { openTestGroup } from '../testing/testGroup'
import { type EventFilters, rsvps, sortedEvents } from './eventLists'
import { formatStart, toStoredSession } from './sessions'

const NOW = Date.parse('2026-05-10T12:00:00.000Z')

const event = (title: string, hours: number, published: string, type: 'virtual' | 'in_person', latitude?: number): CardRecord => {
  const [startTime, endTime] = [hours, hours + 2].map((each) => new Date(NOW + each * 3_600_000).toISOString())
  const location = latitude === undefined ? undefined : { formatted_address: 'Mill Lane 1', location: { latitude, longitude: 0 } }
  const eventOverviewDetails = toStoredSession({ startTime, endTime, eventLocationSettings: { type, venue: { location } } })
  return {
    _id: title,
    url: title,
    type: 'event',
    title,
    parent: null,
    shelf: null,
    author: null,
    date: { publish: published },
    eventOverviewDetails,
  }
}

const EVENTS = [
  event('past', -30, '2026-05-05', 'virtual'),
  event('running', -1, '2026-05-04', 'in_person', 0),
  event('tonight', 8, '2026-05-03', 'virtual'),
  event('weekend', 100, '2026-05-02', 'in_person', 0.5),
  event('summer', 900, '2026-05-06', 'in_person', 40),
]

test.each<[EventFilters, string]>([
  [{}, 'running tonight weekend summer'],
  [{ filter: 'today' }, 'running tonight'],
  [{ filter: 'today', dayEnds: '2026-05-10T15:00:00.000Z' }, 'running'],
  [{ filter: 'next_seven_days', hideActive: true }, 'tonight weekend'],
  [{ filter: 'past_events' }, 'past'],
  [{ filter: 'all_events', hideActive: true }, 'past running tonight weekend summer'],
  [{ filter: 'all_events', sortType: 'date_descending' }, 'summer weekend tonight running past'],
  [{ sortType: 'recently_published' }, 'summer running tonight weekend'],
  [{ locationType: 'virtual' }, 'tonight'],
  [{ location: { location: { latitude: 0, longitude: 0 } }, distance: 40 }, 'running weekend'],
  [{ location: { location: { latitude: 0, longitude: 0 } }, distance: 20 }, 'running'],
  [{ searchQuery: ' WEEK' }, 'weekend'],
  [{ searchQuery: 'mill lane' }, 'running weekend summer'],
])('the list of events with the filters %j contains: %s', (filters, expected) => {
  const found = sortedEvents(EVENTS, filters, NOW)
  expect(found.map(({ title }) => title).join(' ')).toBe(expected)
})

test('the start of an event with an unknown time zone is given in UTC', () => {
  const event = { startTime: '2999-01-01T12:00:00Z', timeZone: { name: 'Etc/Unknown' } }
  expect(formatStart(event)).toBe('Tuesday, January 1, 2999 at 12:00 PM UTC')
})

test("a new response to an event replaces the previous one, and a person's own events don't include those that they declined", async () => {
  const { group, chapter } = openTestGroup()
  const details = toStoredSession({ dates: [{ startDate: '2999-01-01', endDate: '2999-01-02' }] })
  const { _id } = addCard({ type: 'event', title: 'Hike', author: 'anna', eventOverviewDetails: details }, chapter)
  const myEvents = async () => (await ask('cleo', GetMyEvents, {})).getMyEvents!.results!
  await ask('cleo', RSVPToEvent, { cardUrl: _id, status: 'INTERESTED' })
  expect(await myEvents()).toMatchObject([{ _id }])
  const { rsvpToEvent } = await ask('cleo', RSVPToEvent, { cardUrl: _id, status: 'NOT_GOING' })
  expect(rsvpToEvent!.eventAttendance).toMatchObject([{ user: { _id: 'cleo' }, status: 'NOT_GOING' }])
  // The user's own response comes first, however many others there are.
  for (let guest = 0; guest < 210; guest++) rsvps.insert({ card: _id, user: `guest ${guest}`, status: 'GOING', at: '2000-01-01' })
  const { rsvpToEvent: late } = await ask('ben', RSVPToEvent, { cardUrl: _id, status: 'GOING' })
  expect(late!.eventAttendance![0]).toMatchObject({ user: { _id: 'ben' }, status: 'GOING' })
  expect(await myEvents()).toEqual([])
  expect((await ask('ben', GetEventsInMyGroups, {})).getEventsInMyGroups!.results).toMatchObject([{ _id }])

  groups.insert({ ...group, _id: 'fair', username: 'fair', subtype: 'event', eventOverviewDetails: details })
  await ask('cleo', ExpressInterestInGroup, { groupId: 'fair', userId: 'cleo' })
  expect(await myEvents()).toMatchObject([{ _id: 'fair' }])
})

test('guests of an event card are notified of a new date and of its cancellation, without the name of an anonymous author', async () => {
  const { chapter } = openTestGroup()
  const at = (day: string) => ({ startTime: `${day}T14:00:00Z`, timeZone: { name: 'UTC' } })
  const { _id } = addCard(
    { type: 'event', title: 'Hike', author: 'anna', isAnonymous: true, eventOverviewDetails: toStoredSession(at('2999-01-01')) },
    chapter,
  )
  rsvps.insert({ card: _id, user: 'cleo', status: 'GOING', at: '2000-01-01' })
  rsvps.insert({ card: _id, user: 'ben', status: 'NOT_GOING', at: '2000-01-01' })
  const change = (input: object) => ask('anna', UpdateCard, { cardID: _id, ...input })
  const notificationsOf = (user: string) => notifications.list({ user }).map(({ actor, messageDetails }) => [actor, messageDetails.body])
  await change({ description: 'Bring shoes' })
  expect(notificationsOf('cleo')).toEqual([])
  await change({ eventOverviewDetails: at('2999-01-02') })
  const moved = [null, '**Hike** has a new date or place: Wednesday, January 2, 2999 at 2:00 PM UTC.']
  expect(notificationsOf('cleo')).toEqual([moved])
  await change({ deleteCard: true })
  expect(notificationsOf('cleo')).toContainEqual([null, '**Hike** has been called off.'])
  expect(notificationsOf('ben')).toEqual([])

  const details = toStoredSession(at('2999-01-01'))
  const walk = addCard({ type: 'event', title: 'Walk', author: 'anna', eventOverviewDetails: details }, chapter)
  rsvps.insert({ card: walk._id, user: 'cleo', status: 'GOING', at: '2000-01-01' })
  await ask('anna', UpdateCard, { cardID: chapter._id, deleteCard: true })
  expect(notificationsOf('cleo')).toContainEqual(['anna', '**Walk** has been called off.'])
})

test('an event that moves online no longer has an address, and its guests are told', async () => {
  const { chapter } = openTestGroup()
  const details = (type: 'in_person' | 'virtual') => ({
    startTime: '2999-01-01T14:00:00Z',
    timeZone: { name: 'UTC' },
    eventLocationSettings: { type, venue: { location: { formatted_address: 'Mill Lane 1' } } },
  })
  const before = { eventOverviewDetails: details('in_person') }
  const event = { type: 'event', title: 'Hike', author: 'anna', eventOverviewDetails: toStoredSession(details('in_person')) }
  const { _id } = addCard(event, chapter)
  rsvps.insert({ card: _id, user: 'cleo', status: 'GOING', at: '2000-01-01' })
  const { updateCard } = await ask('anna', UpdateCard, { cardID: _id, eventOverviewDetails: details('virtual'), before })
  expect(updateCard!.eventOverviewDetails!.eventLocationSettings).toMatchObject({ type: 'virtual', venue: null })
  expect(notifications.list({ user: 'cleo' })[0]!.messageDetails.body).toContain('at 2:00 PM UTC, online.')
})

import { EventLocationType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import type { EventGroup } from '../EventGroupSummary'
import {
  type EventGroupFormState,
  getEventGroupDraft,
  getEventGroupUpdate,
  getItinerary,
  getLeftBehindUpdate,
  getNewEventDraft,
  isWithinHours,
  toEventGroupInput,
} from './eventGroupDraft'

const day = [{ startDate: '2027-03-28T00:00:00.000Z', endDate: '2027-03-28T00:00:00.000Z' }]
const speaker = (_id: string) => ({ url: _id, type: 'alias_user', user: { _id, profile: { full_name: _id } } })
const session = (title: string, hour: number, speakers: string[]) => ({
  title,
  dates: day,
  startTime: `2027-03-28T${hour}:00:00.000Z`,
  endTime: `2027-03-28T${hour + 1}:00:00.000Z`,
  timeZone: { name: 'Asia/Kathmandu' },
  speakerSettings: { aliases: speakers.map(speaker) },
})
const fair = {
  _id: 'fair',
  profile: { full_name: 'Boat fair' },
  settings: { protectionLevel: 'private', approvalRequired: true },
  eventOverviewDetails: {
    ...session('Boat fair', 10, []),
    sponsorSettings: {
      description: 'Thanks',
      tiers: [
        { _id: 'gold', name: 'Gold', order: 1, sponsors: [{ _id: 'bakery', name: 'Bakery', link: '', logo: '/bread.jpg' }] },
        { _id: 'silver', name: 'Silver', order: 2, sponsors: null },
      ],
    },
  },
  timeAndPlaceSettings: [session('Oars', 10, ['samuel', 'greta']), session('Sails', 12, ['greta', 'kofi'])],
} as unknown as EventGroup

const update = (after: Partial<EventGroupFormState>) => {
  const before = getEventGroupDraft(fair)
  return getEventGroupUpdate('fair', before, { ...before, ...after })
}

test('a new event of a closed group is private by default', () => {
  const levels = [true, false].map((isInClosedGroup) => getNewEventDraft(isInClosedGroup).settings)
  expect(levels).toMatchObject([{ protectionLevel: 'private', approvalRequired: true }, { protectionLevel: 'public' }])
})

test('the update of an event group contains only the changed fields and their previous values', () => {
  const { settings, overview } = getEventGroupDraft(fair)
  expect(update({})).toEqual({ input: { _id: 'fair' }, before: { _id: 'fair' } })
  expect(update({ settings: { ...settings, groupChatroom: true } })).toMatchObject({
    input: { _id: 'fair', settings: { groupChatroom: true } },
    before: { _id: 'fair', settings: { groupChatroom: false } },
  })
  const described = update({ overview: { ...overview, description: 'Bring a rope.' } })
  expect(Object.keys(described.input)).toEqual(['_id', 'eventOverviewDetails'])
})

test('speakers of sessions are also speakers of the event, listed once', () => {
  const { eventOverviewDetails, timeAndPlaceSettings } = toEventGroupInput(getEventGroupDraft(fair))
  expect(eventOverviewDetails.speakerSettings?.aliases?.map((alias) => alias?.url)).toEqual(['samuel', 'greta', 'kofi'])
  expect(timeAndPlaceSettings[1].speakerSettings?.aliases).toHaveLength(2)
})

test('an event and its sessions keep their clock times when the time zone is changed', () => {
  const before = getEventGroupDraft(fair)
  const { eventOverviewDetails, timeAndPlaceSettings } = toEventGroupInput({ ...before, zone: 'Europe/Berlin' })
  // 15:45 in Kathmandu, and in Berlin on the first day of daylight saving time.
  expect(eventOverviewDetails.startTime).toBe('2027-03-28T13:45:00.000Z')
  expect(timeAndPlaceSettings.map(({ startTime, timeZone }) => [startTime, timeZone?.name])).toEqual([
    ['2027-03-28T13:45:00.000Z', 'Europe/Berlin'],
    ['2027-03-28T15:45:00.000Z', 'Europe/Berlin'],
  ])
})

// The first session is on March 28th, the second on the same day or the next.
test.each([
  ['moves', ['04-04', '04-04'], ['04-04', '04-04']],
  ['starts earlier', ['03-28', '03-28'], ['03-27', '03-28']],
  ['of two days moves', ['04-04', '04-05'], ['04-04', '04-05'], '03-29'],
  ['becomes shorter', ['03-28', '03-29'], ['03-28', '03-28'], '03-29'],
])('when an event %s, its sessions start on %j', (_case, expected, [startDay, endDay], second = '03-28') => {
  const before = getEventGroupDraft(fair)
  const on = (day: string) => ({ startDay: `2027-${day}`, endDay: `2027-${day}` })
  const itinerary = before.itinerary.map((each, index) => ({ ...each, time: { ...each.time, days: on(index ? second : '03-28') } }))
  const time = { ...before.time, days: { startDay: `2027-${startDay}`, endDay: `2027-${endDay}` } }
  const days = getItinerary({ ...before, itinerary, time }).map((each) => each.time.days.startDay)
  expect(days).toEqual(expected.map((day) => `2027-${day}`))
})

const at = (formatted_address: string, name = '') => ({
  type: EventLocationType.InPerson,
  link: '',
  platformName: '',
  venue: { name, link: '', location: { formatted_address, location: { latitude: 0, longitude: 0 } } },
})

test('sessions at the address of an event move with it, and others stay', () => {
  const { overview, itinerary, ...event } = getEventGroupDraft(fair)
  const places = [at('Mill Lane 5', 'Kitchen'), at('Mill Lane 5', 'Garden'), at('Harbour')]
  const sessions = places.map((place) => ({ ...itinerary[0], place }))
  const moved = { ...event, itinerary: sessions, placeSince: places[0], overview: { ...overview, place: at('Town Hall', 'Foyer') } }
  const expected = [at('Town Hall', 'Foyer'), at('Town Hall', 'Garden'), at('Harbour')]
  expect(getItinerary(moved).map(({ place }) => place)).toEqual(expected)
})

test.each([
  ['is now online too', EventLocationType.InPerson, EventLocationType.VirtualAndInPerson, EventLocationType.InPerson],
  ['is now only online', EventLocationType.VirtualAndInPerson, EventLocationType.Virtual, EventLocationType.Virtual],
])('the type of an in-person session of an event that %s', (_case, before, now, expected) => {
  const { overview, itinerary, ...event } = getEventGroupDraft(fair)
  const home = at('Mill Lane 5')
  const moved = { ...overview, place: { ...home, type: now } }
  const state = { ...event, itinerary: [{ ...itinerary[0], place: home }], placeSince: { ...home, type: before }, overview: moved }
  expect(getItinerary(state)[0].place.type).toBe(expected)
})

test('a session that one user adds to an event while another moves the event is moved to the new day too', () => {
  const on = (date: string) => [{ startDate: `${date}T00:00:00.000Z`, endDate: `${date}T00:00:00.000Z` }]
  const moved = {
    ...fair,
    eventOverviewDetails: { ...fair.eventOverviewDetails, dates: on('2027-04-04') },
    timeAndPlaceSettings: [session('Oars', 10, []), { ...session('Sails', 12, []), dates: on('2027-04-04') }],
  } as unknown as EventGroup
  const days = getLeftBehindUpdate(moved, '2027-03-28')?.input.timeAndPlaceSettings?.map((each) =>
    each?.dates?.[0]?.startDate?.slice(0, 10),
  )
  expect(days).toEqual(['2027-04-04', '2027-04-04'])
  expect(getLeftBehindUpdate(fair, '2027-03-21')).toBeUndefined()
})

test.each([
  ['18:00', '19:00', true],
  ['17:00', '19:00', false],
  ['23:00', '01:00', true],
  ['23:00', '03:00', false],
  ['', '19:00', true],
])('a session from %s to %s is within the hours of an event from 18:00 to 02:00: %s', (startClock, endClock, isWithin) => {
  const { time } = getEventGroupDraft(fair)
  const evening = { ...time, displayStartTime: true, displayEndTime: true, startClock: '18:00', endClock: '02:00' }
  expect(isWithinHours({ ...time, startClock, endClock }, evening)).toBe(isWithin)
})

test('a renamed sponsor tier keeps its sponsors', () => {
  const { sponsors } = getEventGroupDraft(fair)
  const [gold, silver] = sponsors.tiers
  const renamed = update({ sponsors: { ...sponsors, tiers: [{ ...gold, name: 'Platinum' }, silver] } })
  expect(renamed.input.eventOverviewDetails?.sponsorSettings?.tiers?.[0]).toEqual({
    _id: 'gold',
    name: 'Platinum',
    order: 1,
    sponsors: [{ _id: 'bakery', name: 'Bakery', link: '', logo: '/bread.jpg' }],
  })
})

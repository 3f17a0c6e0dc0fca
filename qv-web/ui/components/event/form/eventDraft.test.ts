import { EventLocationType } from 'qv-core/graphql/generated/schemaTypes'
import { afterEach, expect, test } from 'vitest'
import { formatEventTimeLabel } from '../eventDates'
import {
  changeStart,
  getLocationDraft,
  getTimeDraft,
  getZone,
  isOverviewReady,
  type TimeDraft,
  toEventTime,
  toLocationSettings,
} from './eventDraft'

const home = process.env.TZ
afterEach(() => {
  process.env.TZ = home
})

const evening: TimeDraft = {
  days: { startDay: '2026-03-28', endDay: '2026-03-28' },
  furtherDates: [],
  startClock: '19:30',
  endClock: '21:00',
  displayStartTime: true,
  displayEndTime: true,
}

test.each(['Europe/Berlin', 'America/New_York', 'Asia/Tokyo', 'Asia/Kathmandu'])(
  "the form shows the event's own dates and times to an organizer in %s",
  (own) => {
    process.env.TZ = own
    const stored = toEventTime(evening, 'Europe/Berlin')
    expect(stored).toMatchObject({
      dates: [{ startDate: '2026-03-28T00:00:00.000Z', endDate: '2026-03-28T00:00:00.000Z' }],
      startTime: '2026-03-28T18:30:00.000Z',
      endTime: '2026-03-28T20:00:00.000Z',
    })
    expect(getTimeDraft(stored)).toEqual(evening)
  },
)

test.each([
  ['Asia/Calcutta', 'IST'],
  ['Australia/Melbourne', 'GMT+11'],
  ['America/Detroit', 'EDT'],
])('the times of an event that was created in %s show the time zone as %s', (own, abbreviation) => {
  process.env.TZ = own
  expect(formatEventTimeLabel(toEventTime(evening, getZone()))).toBe(`7:30 PM - 9:00 PM ${abbreviation}`)
})

test("the time zone of a browser that can't determine it is UTC", () => {
  process.env.TZ = 'Etc/Unknown'
  expect(getZone()).toBe('UTC')
})

test.each<[string, string, string, Partial<TimeDraft>]>([
  ['ends in daylight saving time', '2026-03-28T18:30', '2026-03-29T19:00', { days: { startDay: '2026-03-28', endDay: '2026-03-29' } }],
  ['ends after midnight', '2026-03-28T18:30', '2026-03-29T00:00', { endClock: '01:00' }],
  [
    'has additional dates',
    '2026-03-28T18:30',
    '2026-04-03T19:00',
    { furtherDates: [{ startDate: '2026-04-02T00:00:00.000Z', endDate: '2026-04-03T00:00:00.000Z' }] },
  ],
])('an event that %s is stored from %s to %s UTC', (_case, start, end, changes) => {
  const stored = toEventTime({ ...evening, ...changes }, 'Europe/Berlin')
  expect([stored.startTime, stored.endTime]).toEqual([`${start}:00.000Z`, `${end}:00.000Z`])
  expect(getTimeDraft(stored)).toEqual({ ...evening, ...changes })
})

test.each([
  ['16:00', '17:30'],
  ['23:00', '00:30'],
  ['', '21:00'],
])('a start at %j moves the end of a one-day event to %s', (startClock, endClock) => {
  expect(changeStart(evening, startClock)).toEqual({ ...evening, startClock, endClock })
  const days = { startDay: '2026-05-01', endDay: '2026-05-03' }
  expect(changeStart({ ...evening, days }, startClock).endClock).toBe('21:00')
})

test("a new event starts at the next full hour in the organizer's time zone", () => {
  process.env.TZ = 'Asia/Tokyo'
  expect(getTimeDraft(null, Date.parse('2026-05-01T20:15:00Z'))).toMatchObject({
    days: { startDay: '2026-05-02' },
    startClock: '06:00',
    endClock: '07:00',
  })
})

test.each([
  [EventLocationType.Virtual, { link: 'https://meet.example' }],
  [EventLocationType.VirtualAndInPerson, { link: 'https://meet.example', location: { formatted_address: 'Mill Lane 1' } }],
  [EventLocationType.InPerson, {}],
])('the location type is %s for a legacy event with %j', (type, event) => {
  expect(getLocationDraft({ ...event, eventLocationSettings: null }).type).toBe(type)
})

test('saving an event keeps the coordinates of its address, and adds none if there were none', () => {
  const at = (location?: object) => ({ eventLocationSettings: { venue: { location: { formatted_address: 'Mill Lane 1', location } } } })
  const locationOf = (event: object) => toLocationSettings(getLocationDraft(event)).venue?.location
  expect(locationOf(at({ type: 'Point', coordinates: [1.16, 52.04] }))?.location).toEqual({ longitude: 1.16, latitude: 52.04 })
  expect(locationOf(at())).not.toHaveProperty('location')
})

test.each([
  [false, EventLocationType.InPerson, {}],
  [false, EventLocationType.Virtual, { link: ' ' }],
  // Links to Microsoft Teams have about 250 characters.
  [true, EventLocationType.Virtual, { link: 'x'.repeat(250) }],
  [false, EventLocationType.VirtualAndInPerson, { link: 'https://meet.example' }],
])('isOverviewReady is %s for the location type %s with %o', (isReady, type, place) => {
  expect(isOverviewReady({ title: 'Soup', place: { ...getLocationDraft(null), ...place, type } })).toBe(isReady)
  expect(isOverviewReady({ title: 'S'.repeat(51), place: { ...getLocationDraft(null), ...place, type } })).toBe(false)
})

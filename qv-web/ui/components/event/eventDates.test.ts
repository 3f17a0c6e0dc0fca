import { expect, test } from 'vitest'
import {
  formatEventDateRange,
  formatEventDateTimeLabel,
  formatEventTimeLabel,
  formatEventTimeRange,
  getEarliestStartDate,
  getEventDateBadge,
  getLatestEndDate,
  isEventPast,
  toDateRangeSelections,
} from './eventDates'
import type { EventTime } from './eventTypes'

const days = (startDate: string, endDate = startDate) => [{ startDate: `${startDate}T00:00:00.000Z`, endDate: `${endDate}T00:00:00.000Z` }]
const evening: EventTime = {
  dates: days('2024-03-01'),
  startTime: '2024-03-01T22:00:00.000Z',
  endTime: '2024-03-02T00:00:00.000Z',
  timeZone: { name: 'America/New_York' },
}

test('formats the date of a one-day event and of a longer one', () => {
  expect(formatEventDateRange(days('2024-03-01')[0])).toBe('Fri Mar 1st 2024')
  expect(formatEventDateRange(days('2024-03-01', '2024-03-03')[0])).toBe('Mar 1st - Mar 3rd 2024')
})

test.each<[string, string | null, EventTime | null]>([
  ['that is missing', null, null],
  ['without dates', null, { ...evening, dates: [] }],
  ['that hides its times', 'Fri, March 1st', evening],
  ['that shows its start', 'Fri, March 1st at 5:00 PM EST', { ...evening, displayStartTime: true }],
  ['without a time zone', 'Fri, March 1st at 10:00 PM', { ...evening, displayStartTime: true, timeZone: null }],
  ['of several days', 'Fri, Mar 1 - Mar 3', { ...evening, dates: days('2024-03-01', '2024-03-03'), displayStartTime: true }],
])('formatEventDateTimeLabel for an event %s returns "%s"', (_, label, event) => {
  expect(formatEventDateTimeLabel(event)).toBe(label)
})

test.each<[string, Partial<EventTime>]>([
  ['5:00 PM - 7:00 PM EST', {}],
  ['Until 7:00 PM EST', { displayStartTime: false }],
  ['Starting 5:00 PM EST', { displayEndTime: false }],
  ['All Day', { displayStartTime: false, displayEndTime: false }],
  ['5:00 PM EST', { endTime: evening.startTime }],
  ['5:00 PM EDT', { startTime: '2024-07-01T21:00:00.000Z', endTime: '2024-07-01T21:00:00.000Z' }],
  ['8:00 PM GMT+1', { startTime: '2027-04-15T19:00:00.000Z', endTime: '2027-04-15T19:00:00.000Z', timeZone: { name: 'Europe/London' } }],
  ['8:00 PM CET', { startTime: '2027-01-15T19:00:00.000Z', endTime: '2027-01-15T19:00:00.000Z', timeZone: { name: 'Europe/Paris' } }],
  ['8:00 AM AEST', { startTime: '2027-06-14T22:00:00.000Z', endTime: '2027-06-14T22:00:00.000Z', timeZone: { name: 'Australia/Sydney' } }],
  // A time zone without a known abbreviation is left out.
  ['10:00 PM - 12:00 AM', { timeZone: { name: 'UTC' } }],
  ['', { startTime: null, endTime: null }],
])('formatEventTimeLabel returns "%s" for an event with %j', (label, changes) => {
  expect(formatEventTimeLabel({ ...evening, ...changes })).toBe(label)
})

test('the abbreviation suits the time of day, whether or not the browser knows that Winnipeg has kept daylight saving time since 2026', () => {
  const startTime = '2026-12-15T01:00:00.000Z'
  const label = formatEventTimeLabel({ ...evening, startTime, endTime: startTime, timeZone: { name: 'America/Winnipeg' } })
  expect(['7:00 PM CST', '8:00 PM CDT']).toContain(label)
})

test('formatEventTimeRange also includes times that the event hides', () => {
  expect(formatEventTimeRange({ ...evening, displayStartTime: false, displayEndTime: false })).toBe('5:00 PM - 7:00 PM EST')
})

test.each([
  ['Mar', '01', days('2024-03-01')],
  ['Mar', '01 - 03', days('2024-03-01', '2024-03-03')],
  ['Dec - Jan', '30 - 02', days('2024-12-30', '2025-01-02')],
  [null, null, []],
])('getEventDateBadge returns "%s" and "%s" for %j', (topDateDisplay, bottomDateDisplay, dates) => {
  expect(getEventDateBadge({ dates })).toMatchObject({ topDateDisplay, bottomDateDisplay })
})

test('an event counts as past once it has ended', () => {
  expect(isEventPast({ eventOverviewDetails: evening })).toBe(true)
  expect(isEventPast({ eventOverviewDetails: { endTime: '2999-01-01T00:00:00Z' } })).toBe(false)
  expect(isEventPast({ eventOverviewDetails: {} })).toBe(false)
  expect(isEventPast({})).toBe(false)
  const today = new Date().toISOString().slice(0, 10)
  const open = { dates: days(today), endTime: `${today}T00:00:00Z`, displayEndTime: false, timeZone: { name: 'UTC' } }
  expect(isEventPast({ eventOverviewDetails: open })).toBe(false)
})

test("a stored date becomes the same calendar date in the user's time zone", () => {
  const ranges = [...days('2024-03-05', '2024-03-06'), ...days('2024-03-01', '2024-03-02'), { startDate: 'soon', endDate: null }]
  expect(toDateRangeSelections(ranges)[0].startDate).toEqual(new Date(2024, 2, 5))
  expect(getEarliestStartDate(ranges, new Date(2024, 5, 1))).toEqual(new Date(2024, 2, 1))
  expect(getLatestEndDate(ranges, new Date(2024, 0, 1))).toEqual(new Date(2024, 2, 6))
})

import { expect, test } from 'vitest'
import { type CalendarEvent, getCalendarEntry, getCalendarFile, getGoogleCalendarLink } from './calendarEntry'

const evening: CalendarEvent = {
  title: 'Soup, bread; and boats',
  dates: [{ startDate: '2026-03-29T00:00:00.000Z', endDate: '2026-03-29T00:00:00.000Z' }],
  startTime: '2026-03-29T17:00:00.000Z',
  endTime: '2026-03-29T19:00:00.000Z',
  displayStartTime: true,
  displayEndTime: true,
  timeZone: { name: 'Europe/Berlin' },
}

test.each<[string, string, string, Partial<CalendarEvent>]>([
  // Daylight saving time began that morning.
  ['in its own time zone', '20260329T190000', '20260329T210000', {}],
  ['in a time zone with a 45-minute offset', '20260329T224500', '20260330T004500', { timeZone: { name: 'Asia/Kathmandu' } }],
  ['that lasts all day', '20260329T000000', '20260329T235900', { allDay: true }],
  ['with a hidden end time', '20260329T190000', '20260329T235900', { endTime: '2026-03-30T08:00:00.000Z', displayEndTime: false }],
  ['without an end time', '20260329T190000', '20260329T210000', { endTime: null }],
  ['of the old format with a single date', '20260402T190000', '20260402T210000', { dates: null, date: '2026-04-02T00:00:00.000Z' }],
])('an event %s is in the calendar from %s to %s', (_case, startDatetime, endDatetime, changes) => {
  expect(getCalendarEntry({ ...evening, ...changes })).toMatchObject({ startDatetime, endDatetime })
})

// The event has both a venue and a link, as after a change of its location type.
test.each([
  ['in_person', 'The quay, Harbour Street 3'],
  ['virtual', 'https://meet.example'],
  ['virtual_and_in_person', 'The quay, Harbour Street 3, https://meet.example'],
] as const)('the calendar entry of an event with the location type %s leaves out locations of other types', (type, location) => {
  const venue = { name: 'The quay', location: { formatted_address: 'Harbour Street 3' } }
  expect(getCalendarEntry({ ...evening, eventLocationSettings: { type, link: 'https://meet.example', venue } })!.location).toBe(location)
})

test('an event without a date has no calendar entry', () => {
  expect(getCalendarEntry({ ...evening, dates: [] })).toBeNull()
})

// One hour is skipped in the first night and repeated in the second.
test.each([
  ['2027-03-14', '2027-03-14T06:00:00.000Z', '2027-03-14T08:00:00.000Z', '010000/040000'],
  ['2027-11-07', '2027-11-07T05:00:00.000Z', '2027-11-07T09:00:00.000Z', '010000/040000'],
])('the calendar keeps the times of an event during the clock change on %s in New York: %s to %s', (day, startTime, endTime, clocks) => {
  const dates = [{ startDate: day, endDate: day }]
  const entry = getCalendarEntry({ ...evening, dates, startTime, endTime, timeZone: { name: 'America/New_York' } })!
  expect(`${entry.startDatetime.slice(9)}/${entry.endDatetime.slice(9)}`).toBe(clocks)
  const toInstant = (time: string) => `${time.slice(0, 19).replace(/[-:]/g, '')}Z`
  expect(getCalendarFile(entry, 'night')).toContain(`DTSTART:${toInstant(startTime)}\r\nDTEND:${toInstant(endTime)}\r\n`)
})

test('the Google Calendar link and the calendar file of an event have the same time', () => {
  const entry = getCalendarEntry(evening)!
  expect(new URL(getGoogleCalendarLink(entry)).searchParams.get('dates')).toBe('20260329T190000/20260329T210000')
  expect(new URL(getGoogleCalendarLink(entry)).searchParams.get('ctz')).toBe('Europe/Berlin')
  const file = getCalendarFile({ ...entry, description: 'ä'.repeat(80) }, 'soup')
  expect(file).toContain('DTSTART:20260329T170000Z\r\nDTEND:20260329T190000Z\r\n')
  expect(file).toContain('SUMMARY:Soup\\, bread\\; and boats')
  expect(Math.max(...file.split('\r\n').map((line) => new TextEncoder().encode(line).length))).toBeLessThanOrEqual(75)
  expect(getCalendarFile(getCalendarEntry({ ...evening, allDay: true })!, 'soup')).toContain(
    'DTSTART;VALUE=DATE:20260329\r\nDTEND;VALUE=DATE:20260330',
  )
})

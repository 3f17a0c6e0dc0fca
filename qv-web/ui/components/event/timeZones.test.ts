import zones from '@vvo/tzdb/raw-time-zones.json'
import { expect, test } from 'vitest'
import { findTimeZone, getTimeZoneOption, joinIsoDateAndTime, moveTimeToDate, shiftTimeToZone } from './timeZones'

test('a time zone is found only by its exact name', () => {
  expect(findTimeZone('America/New_York')?.abbreviation).toBe('EST')
  expect(findTimeZone('america/new_york')).toBeUndefined()
  expect(getTimeZoneOption('America/New_York').label).toMatch(/^\(EST\) -05:00 Eastern Time - New York City/)
  expect(getTimeZoneOption('Moon/Crater')).toEqual({ value: 'Moon/Crater', label: 'Moon/Crater' })
})

test.each([
  ['America/New_York', 'Europe/London', '2024-03-01T15:00:00.000Z', '2024-03-01T10:00:00.000Z'],
  ['Asia/Kolkata', 'Europe/London', '2024-01-10T06:30:00.000Z', '2024-01-10T12:00:00.000Z'],
  // Only one of the two has daylight saving time.
  ['Asia/Tokyo', 'America/New_York', '2024-07-01T00:00:00.000Z', '2024-07-01T13:00:00.000Z'],
])('changing the time zone of an event from %s to %s keeps the time of day', (timeZone, target, time, moved) => {
  expect(shiftTimeToZone({ time, timeZone }, target)).toBe(moved)
})

test('moveTimeToDate changes the date in the event’s time zone', () => {
  const move = (time: string, year: number, month: number, day: number, zone: string) =>
    moveTimeToDate(new Date(time), new Date(year, month - 1, day), zone)
  // 9 pm in New York is the next day in UTC.
  expect(move('2024-01-31T02:00:00.000Z', 2024, 4, 30, 'America/New_York')).toBe('2024-05-01T01:00:00.000Z')
  expect(move('2024-01-31T22:00:00.000Z', 2024, 4, 30, 'UTC')).toBe('2024-04-30T22:00:00.000Z')
  expect(moveTimeToDate(null, new Date('2024-04-30T10:00:00.000Z'))).toBe('2024-04-30T10:00:00.000Z')
  expect(joinIsoDateAndTime('2024-01-01T22:00:00.000Z', '2024-03-05T05:00:00.000Z')).toBe('2024-03-05T22:00:00.000Z')
})

test('timeZoneAbbreviations.json matches the full list of time zones', async () => {
  const abbreviations = Object.fromEntries(zones.map(({ name, abbreviation }) => [name, abbreviation]))
  await expect(`${JSON.stringify(abbreviations, null, 2)}\n`).toMatchFileSnapshot('timeZoneAbbreviations.json')
})

import { expect, test } from 'vitest'
import { formatDate } from './formatDate'

test.each([
  ['ddd MMM Do YYYY', 'UTC', 'Fri Mar 1st 2024'],
  ['MM/DD/YY', 'UTC', '03/01/24'],
  ['dddd, MMMM D', 'Asia/Tokyo', 'Saturday, March 2'],
  ['h:mm A', 'America/New_York', '5:05 PM'],
  ['hh:mm a', 'Asia/Kolkata', '03:35 am'],
  ['YYYYMMDDTHHmmss', 'UTC', '20240301T220509'],
])('a date with the format "%s" in the time zone %s is shown as "%s"', (pattern, zone, text) => {
  expect(formatDate('2024-03-01T22:05:09.000Z', pattern, zone)).toBe(text)
})

test('dates are shown in the local time zone by default, in summer and in winter', () => {
  expect(formatDate(new Date(2024, 6, 4, 0, 5, 9), 'dddd MMM D, HH:mm:ss')).toBe('Thursday Jul 4, 00:05:09')
  expect(formatDate(new Date(2024, 11, 31, 23, 59), 'YYYY-MM-DD h:mm a')).toBe('2024-12-31 11:59 pm')
})

test('an invalid date is shown as an empty text, and an unknown time zone is ignored', () => {
  expect(formatDate(null, 'YYYY')).toBe('')
  expect(formatDate('soon', 'YYYY')).toBe('')
  expect(formatDate('2024-06-15T12:00:00Z', 'YYYY', 'Moon/Crater')).toBe('2024')
})

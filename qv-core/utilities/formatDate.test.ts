import { expect, test } from 'vitest'
import { formatDate } from './formatDate'

test.each([
  ['ddd MMM Do YYYY', 'UTC', 'Fri Mar 1st 2024'],
  ['dddd, MMMM D', 'Asia/Tokyo', 'Saturday, March 2'],
  ['h:mm A', 'America/New_York', '5:05 PM'],
  ['hh:mm a', 'Asia/Kolkata', '03:35 am'],
  ['YYYYMMDDTHHmmss', 'UTC', '20240301T220509'],
])('%s in %s is %s', (pattern, zone, text) => {
  expect(formatDate('2024-03-01T22:05:09.000Z', pattern, zone)).toBe(text)
})

test('a date that is none is an empty text, and an unknown zone is the reader’s own', () => {
  expect(formatDate(null, 'YYYY')).toBe('')
  expect(formatDate('soon', 'YYYY')).toBe('')
  expect(formatDate('2024-06-15T12:00:00Z', 'YYYY', 'Moon/Crater')).toBe('2024')
})

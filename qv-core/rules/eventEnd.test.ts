import { expect, test } from 'vitest'
import { getEventEnd } from './eventEnd'

const day = (date: string) => ({ startDate: `${date}T00:00:00.000Z`, endDate: `${date}T00:00:00.000Z` })
const noon = { dates: [day('2026-03-28')], endTime: '2026-03-28T11:00:00.000Z', timeZone: { name: 'Europe/Berlin' } }

test.each<[string, Parameters<typeof getEventEnd>[0], string | undefined]>([
  ['shows its end time', noon, '2026-03-28T11:00:00.000Z'],
  ['hides its end time', { ...noon, displayEndTime: false }, '2026-03-28T23:00:00.000Z'],
  [
    'lasts several days and ends when daylight saving time begins',
    { ...noon, dates: [day('2026-03-28'), day('2026-03-29')], displayEndTime: false },
    '2026-03-29T22:00:00.000Z',
  ],
  ['is in a time zone behind UTC', { ...noon, timeZone: { name: 'America/New_York' }, displayEndTime: false }, '2026-03-29T04:00:00.000Z'],
  ['has an end time but no dates', { ...noon, dates: [], displayEndTime: false }, '2026-03-28T23:00:00.000Z'],
  ['has neither dates nor times', { displayEndTime: false, timeZone: { name: 'Europe/Berlin' } }, undefined],
])('getEventEnd calculates the end of an event that %s', (_case, event, end) => {
  expect(getEventEnd(event)).toBe(end && Date.parse(end))
})

import { expect, test } from 'vitest'
import { endOf } from './eventEnd'

const day = (date: string) => ({ startDate: `${date}T00:00:00.000Z`, endDate: `${date}T00:00:00.000Z` })
const noon = { dates: [day('2026-03-28')], endTime: '2026-03-28T11:00:00.000Z', timeZone: { name: 'Europe/Berlin' } }

test.each<[string, Parameters<typeof endOf>[0], string | undefined]>([
  ['shows its end', noon, '2026-03-28T11:00:00.000Z'],
  ['keeps its end open', { ...noon, displayEndTime: false }, '2026-03-28T23:00:00.000Z'],
  [
    'lasts for days, until the clocks go forward',
    { ...noon, dates: [day('2026-03-28'), day('2026-03-29')], displayEndTime: false },
    '2026-03-29T22:00:00.000Z',
  ],
  ['is in New York', { ...noon, timeZone: { name: 'America/New_York' }, displayEndTime: false }, '2026-03-29T04:00:00.000Z'],
  ['has no day but that of its end', { ...noon, dates: [], displayEndTime: false }, '2026-03-28T23:00:00.000Z'],
  ['has no time at all', { displayEndTime: false, timeZone: { name: 'Europe/Berlin' } }, undefined],
])('an event that %s', (_case, event, end) => {
  expect(endOf(event)).toBe(end && Date.parse(end))
})

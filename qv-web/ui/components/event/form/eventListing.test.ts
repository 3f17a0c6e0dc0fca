import { expect, test } from 'vitest'
import { getEventListingFormState, getListingUpdate } from './eventListing'

const paddle = {
  title: 'Moonlight paddle',
  description: 'Back by the lamps.',
  media: null,
  eventOverviewDetails: {
    title: 'Moonlight paddle',
    description: 'Back by the lamps.',
    dates: [{ startDate: '2026-12-26T00:00:00.000Z', endDate: '2026-12-26T00:00:00.000Z' }],
    startTime: '2026-12-26T20:00:00.000Z',
    endTime: '2026-12-26T22:00:00.000Z',
    timeZone: { name: 'Europe/London' },
    eventLocationSettings: { type: 'virtual', link: 'https://meet.example' },
  },
} as unknown as Parameters<typeof getEventListingFormState>[0] & object

test('the update of an event card contains only the changed fields and their previous values', () => {
  const before = getEventListingFormState(paddle)
  expect(getListingUpdate(paddle, before, before)).toEqual({ before: {} })
  const moved = getListingUpdate(paddle, before, { ...before, zone: 'Asia/Kathmandu' })
  expect(Object.keys(moved)).toEqual(['eventOverviewDetails', 'before'])
  expect(moved).toMatchObject({
    eventOverviewDetails: { startTime: '2026-12-26T14:15:00.000Z', timeZone: { name: 'Asia/Kathmandu' } },
    before: { eventOverviewDetails: { startTime: '2026-12-26T20:00:00.000Z', timeZone: { name: 'Europe/London' } } },
  })
})

import { expect, test } from 'vitest'
import { formatSessionLine, groupSessionsByDay } from './sessions'

const session = (title: string, day: string, hour: string) => ({
  title,
  dates: [{ startDate: `${day}T00:00:00.000Z`, endDate: `${day}T00:00:00.000Z` }],
  startTime: `${day}T${hour}:00:00.000Z`,
  timeZone: { name: 'Europe/London' },
})

test('the sessions of an event are grouped by day and sorted by time', () => {
  const sessions = [session('Sails', '2027-01-02', '09'), session('Boats', '2027-01-01', '14'), session('Oars', '2027-01-01', '10')]
  const days = groupSessionsByDay([...sessions, { title: 'Some day', dates: [] }])
  expect(days.map(({ day, sessions }) => [day, ...sessions.map(({ title }) => title)])).toEqual([
    ['2027-01-01', 'Oars', 'Boats'],
    ['2027-01-02', 'Sails'],
  ])
})

test('formatSessionLine shows the title with the date and time', () => {
  expect(formatSessionLine(session('Oars', '2027-01-01', '10'))).toBe('Oars • Jan 1st, 2027 at 10:00 AM GMT')
  expect(formatSessionLine({ title: 'Some day' })).toBe('Some day')
})

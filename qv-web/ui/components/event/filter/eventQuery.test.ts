import { expect, test } from 'vitest'
import { changeEventQuery, type EventChanges, parseEventQuery } from './eventQuery'

test.each<[string, EventChanges, string]>([
  ['', { filter: 'today' }, 'filter=today'],
  ['filter=today&tab=bookmarked', { filter: 'upcoming_events', order: 'date_ascending' }, 'tab=bookmarked'],
  ['tab=my_events', { search: 'soup & bread' }, 'search=soup+%26+bread&tab=my_events'],
  ['', { location: { longitude: 4.35, latitude: 0 }, location_display: 'Delft' }, 'location=4.35&location=0&location_display=Delft'],
  ['location=4&location=5&distance=20', { location: null, location_display: '', distance: '' }, ''],
  ['location=4&location=5', { distance: '40' }, 'location=4&location=5'],
])('the query "%s", changed by %o, becomes "%s"', (before, changes, after) => {
  expect(changeEventQuery(before, changes)).toBe(after)
})

test('an empty query lists the upcoming events in my groups', () => {
  expect(parseEventQuery('')).toEqual({
    tab: 'events_in_my_groups',
    filter: 'upcoming_events',
    order: 'date_ascending',
    locationType: 'all',
    search: '',
    hideActive: false,
    location: undefined,
    distance: 40,
  })
  expect(parseEventQuery('tab=all&filter=never&distance=far')).toMatchObject({ tab: 'events_in_my_groups', filter: 'upcoming_events' })
})

test('events are filtered by location only if the URL has both coordinates, either of which may be 0', () => {
  expect(parseEventQuery('location=0&location=51.5').location?.location).toEqual({ longitude: 0, latitude: 51.5 })
  expect(parseEventQuery('location=51.5').location).toBeUndefined()
  expect(parseEventQuery('location=&location=51.5').location).toBeUndefined()
})

import type { LocationValue } from '../../../dsc/location/locationValue'
import { EventDateFilter, EventListTab, EventLocationFilter, EventSortOrder } from './eventFilters'

// The events page keeps its filters in the URL, so that a reload, a shared link and the back button show the same list.

/** The default is the first value, used when the parameter is absent. */
const PARAMETERS = {
  tab: Object.values(EventListTab),
  filter: [EventDateFilter.upcoming_events, ...Object.values(EventDateFilter)],
  order: Object.values(EventSortOrder),
  location_type: Object.values(EventLocationFilter),
  search: [''],
  hide_active: [''],
  distance: ['40'],
  location_display: [''],
} as const
export type EventParameter = keyof typeof PARAMETERS

export type EventChanges = Partial<Record<EventParameter, string>> & { location?: LocationValue['location'] | null }

/** Applies changes to a query string. Default values are left out. */
export function changeEventQuery(search: string, { location, ...changes }: EventChanges): string {
  const query = new URLSearchParams(search)
  for (const [name, value] of Object.entries(changes)) {
    if (value && value !== PARAMETERS[name as EventParameter][0]) query.set(name, value)
    else query.delete(name)
  }
  if (location !== undefined) query.delete('location')
  if (location) for (const number of [location.longitude, location.latitude]) query.append('location', String(number))
  query.sort()
  return String(query)
}

function readLocation(query: URLSearchParams): LocationValue | undefined {
  const numbers = query.getAll('location').map((text) => (text.trim() ? Number(text) : Number.NaN))
  const [longitude, latitude] = numbers
  if (numbers.length !== 2 || !numbers.every(Number.isFinite)) return undefined
  return { formatted_address: query.get('location_display') ?? '', location: { longitude, latitude } }
}

/** The tab and filters of a query string. Unknown values count as absent. */
export function parseEventQuery(search: string) {
  const query = new URLSearchParams(search)
  const choice = <Name extends 'tab' | 'filter' | 'order' | 'location_type'>(name: Name) => {
    const values: readonly string[] = PARAMETERS[name]
    return (values.includes(query.get(name) ?? '') ? query.get(name) : values[0]) as (typeof PARAMETERS)[Name][number]
  }
  const distance = Number.parseInt(query.get('distance') ?? PARAMETERS.distance[0], 10)
  return {
    tab: choice('tab'),
    filter: choice('filter'),
    order: choice('order'),
    locationType: choice('location_type'),
    search: query.get('search') ?? '',
    hideActive: Boolean(query.get('hide_active')),
    location: readLocation(query),
    distance: Number.isNaN(distance) ? undefined : distance,
  }
}

import { capitalizeWords } from 'qv-core/utilities/text'

// The tabs, filters and sort orders of the events page.

export const EventListTab = { events_in_my_groups: 'events_in_my_groups', bookmarked: 'bookmarked', my_events: 'my_events' } as const
export type EventListTab = keyof typeof EventListTab

export const EventDateFilter = {
  today: 'today',
  next_seven_days: 'next_seven_days',
  upcoming_events: 'upcoming_events',
  past_events: 'past_events',
  all_events: 'all_events',
} as const
export type EventDateFilter = keyof typeof EventDateFilter

export const EventSortOrder = {
  date_ascending: 'date_ascending',
  date_descending: 'date_descending',
  recently_published: 'recently_published',
} as const
export type EventSortOrder = keyof typeof EventSortOrder

export const EventLocationFilter = { all: 'all', in_person: 'in_person', virtual: 'virtual' } as const
export type EventLocationFilter = keyof typeof EventLocationFilter

export const EventFilterKey = { search: 'search', location: 'location', locationType: 'locationType' } as const
export type EventFilterKey = keyof typeof EventFilterKey

interface EventFilters {
  search?: string | null
  location?: { formatted_address?: string | null } | null
  locationType?: EventLocationFilter
}

export function getActiveEventFilters({ search, location, locationType = 'all' }: EventFilters): EventFilterKey[] {
  const isActive = { search: search, location: location?.formatted_address, locationType: locationType !== 'all' }
  return Object.values(EventFilterKey).filter((key) => isActive[key])
}

type Translate = (key: string, english: string) => string

export function getEventSortLabel(order: EventSortOrder, filter: EventDateFilter, t: Translate): string {
  if (order === 'recently_published') return t('common:recently_published', 'Recently published')
  const isAscending = order === 'date_ascending'
  const label = () => {
    if (filter === 'all_events') return isAscending ? t('common:oldest_first', 'Oldest first') : t('common:oldest_last', 'Oldest last')
    if (filter === 'past_events') return isAscending ? t('common:oldest_first', 'Oldest first') : t('common:most_recent', 'Most recent')
    return isAscending ? t('common:soonest_first', 'Soonest first') : t('common:furthest_out', 'Furthest out')
  }
  return capitalizeWords(label())
}

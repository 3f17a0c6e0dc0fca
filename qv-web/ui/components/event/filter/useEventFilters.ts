import { useLocation, useNavigate } from 'react-router'
import { changeEventQuery, type EventChanges, parseEventQuery } from './eventQuery'

/** The filters in the URL, and functions that change them. */
export function useEventFilters() {
  const { search } = useLocation()
  const navigate = useNavigate()
  const to = (changes: EventChanges) => ({ search: changeEventQuery(search, changes) })
  return {
    ...parseEventQuery(search),
    query: search,
    to,
    change: (changes: EventChanges) => navigate(to(changes), { replace: true }),
    goBackTo: (query: string) => navigate({ search: query }, { replace: true }),
  }
}

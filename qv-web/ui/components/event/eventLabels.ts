import { capitalizeWords } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import type { EventDateFilter, EventLocationFilter } from './filter/eventFilters'

const DATE_FILTERS: Record<EventDateFilter, string> = {
  today: 'Today',
  next_seven_days: 'Next 7 days',
  upcoming_events: 'Upcoming events',
  past_events: 'Past events',
  all_events: 'All events',
}
const LOCATION_TYPES: Record<EventLocationFilter, string> = { all: 'All', in_person: 'In person', virtual: 'Virtual' }

function useLabels<Value extends string>(texts: Record<Value, string>) {
  const { t } = useTranslation()
  return (value: Value) => capitalizeWords(t(`common:${value}`, texts[value]))
}

export const useDateFilterLabel = () => useLabels(DATE_FILTERS)
export const useLocationTypeLabel = () => useLabels(LOCATION_TYPES)

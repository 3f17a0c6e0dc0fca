import { capitalizeWords } from 'qv-core/utilities/text'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { useDateFilterLabel } from '../eventLabels'
import { EventFilterKey, getActiveEventFilters } from './eventFilters'
import { useEventFilters } from './useEventFilters'

export function ActiveFilterSummary(): ReactNode {
  const { t } = useTranslation()
  const { filter, search, location, locationType } = useEventFilters()
  const active = getActiveEventFilters({ search, location, locationType })
  const dateFilter = <strong>{useDateFilterLabel()(filter)}</strong>
  const preposition = t('common:in', 'In').toLowerCase()

  if (active.length > 1) {
    return (
      <>
        <strong>{active.length}</strong> {capitalizeWords(t('common:active_filters', 'Active filters'))}
      </>
    )
  }
  switch (active[0]) {
    case EventFilterKey.search:
      return (
        <>
          {t('common:searching_for', 'Searching for')} <strong>{search}</strong> {preposition} {dateFilter}
        </>
      )
    case EventFilterKey.location:
      return (
        <>
          {dateFilter} {preposition} <strong>{location?.formatted_address}</strong>
        </>
      )
    case EventFilterKey.locationType: {
      const [key, english] = locationType === 'virtual' ? ['virtual_events', 'Virtual events'] : ['in_person_events', 'In person events']
      return <strong>{capitalizeWords(t(`common:${key}`, english))}</strong>
    }
  }
  return dateFilter
}

import { createRefsByIndex, useSections } from 'qv-core/utilities/sections'
import { capitalizeWords } from 'qv-core/utilities/text'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { Toggle } from '../../../dsc/input/Toggle'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/style/tabStrip.css'
import { EventLocationSection } from '../EventLocationSection'
import { ActiveFilterSummary } from './ActiveFilterSummary'
import './EventFilterMenu.css'
import { useDateFilterLabel } from '../eventLabels'
import { EventDateFilter, EventSortOrder, getEventSortLabel } from './eventFilters'
import { changeEventQuery, type EventChanges } from './eventQuery'
import { useDebouncedFilter } from './useDebouncedFilter'
import { useEventFilters } from './useEventFilters'

/** Filters the list of events. Every choice applies at once. */
export function EventFilterMenu() {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const { query, tab, order, filter, goBackTo } = useEventFilters()
  const [initialQuery] = useState(query)
  const [resetCount, setResetCount] = useState(0)
  const names = [t('common:filter', 'Filter'), t('common:order', 'Order'), t('common:location', 'Location')]
  const [refs] = useState(() => createRefsByIndex<HTMLElement>(names))
  const { on, scrollTo } = useSections(refs)
  const current = names.findIndex((_, index) => on[index])
  const hasFilters = [...new URLSearchParams(query).keys()].some((name) => name !== 'tab')

  return (
    <article data-kept className="event-filter-menu">
      <header>
        <h2>{capitalizeWords(t('common:filter_events', 'Filter events'))}</h2>
        <p>
          <ActiveFilterSummary />
          {hasFilters && (
            <Link replace to={{ search: changeEventQuery('', { tab }) }} onClick={() => setResetCount(resetCount + 1)}>
              {t('common:global.verbs.clear', 'Clear')}
            </Link>
          )}
        </p>
        <div className="tab-strip">
          {names.map((name, index) => (
            <button key={name} type="button" aria-pressed={index === current} onClick={() => scrollTo[index]()}>
              {name}
            </button>
          ))}
        </div>
      </header>
      <div className="event-filter-sections">
        <section ref={refs[0]}>
          <h3>{names[0]}</h3>
          <EventDateFilterSection key={resetCount} />
        </section>
        <section ref={refs[1]}>
          <h3>{names[1]}</h3>
          <RadioLinkGroup
            value={order}
            values={Object.values(EventSortOrder)}
            getChanges={(value) => ({ order: value })}
            getDisplayText={(value) => getEventSortLabel(value, filter, t)}
          />
        </section>
        <section ref={refs[2]}>
          <h3>{names[2]}</h3>
          <EventLocationSection key={resetCount} />
        </section>
      </div>
      <footer>
        <Button
          variant="secondary"
          onClick={() => {
            goBackTo(initialQuery)
            // Remounts the fields. Otherwise a debounced change would still be applied.
            setResetCount(resetCount + 1)
            closeModal()
          }}
        >
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button disabled={query === initialQuery} onClick={closeModal}>
          {t('common:apply', 'Apply')}
        </Button>
      </footer>
    </article>
  )
}

function EventDateFilterSection() {
  const { t } = useTranslation()
  const { search, filter, hideActive, change } = useEventFilters()
  const [keyword, setKeyword] = useDebouncedFilter('search', search)
  const includesActive = capitalizeWords(t('common:include_in_progress_events', 'Include in progress events'))
  return (
    <>
      <FilledTextField label={t('common:keyword', 'Keyword')} value={keyword} onChange={setKeyword} />
      <RadioLinkGroup
        value={filter}
        values={Object.values(EventDateFilter)}
        getChanges={(value) => ({ filter: value })}
        getDisplayText={useDateFilterLabel()}
      />
      {filter !== 'past_events' && filter !== 'all_events' && (
        <label className="event-filter-switch">
          {includesActive}
          <Toggle aria-label={includesActive} value={!hideActive} onChange={(isOn) => change({ hide_active: isOn ? '' : 'true' })} />
        </label>
      )}
    </>
  )
}

interface RadioLinkGroupProps<Value> {
  value: Value
  values: readonly Value[]
  getChanges(value: Value): EventChanges
  getDisplayText(value: Value): ReactNode
}

/** Radio buttons as links: each choice is a URL. */
export function RadioLinkGroup<Value extends string>({ value, values, getChanges, getDisplayText }: RadioLinkGroupProps<Value>) {
  const { to } = useEventFilters()
  return (
    <div className="event-filter-choices">
      {values.map((each) => (
        <Link key={each} replace to={to(getChanges(each))} aria-current={each === value}>
          {getDisplayText(each)}
        </Link>
      ))}
    </div>
  )
}

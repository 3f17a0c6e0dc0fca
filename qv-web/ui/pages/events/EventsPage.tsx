import { GetEventsInMyGroups, GetMyEvents, MyBookmarkedEvents } from 'qv-core/graphql/card/generated/queries'
import { capitalizeWords } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { CardList } from '../../components/card/CardList'
import { EventCard, type ListedEvent } from '../../components/event/EventCard'
import { ActiveFilterSummary } from '../../components/event/filter/ActiveFilterSummary'
import { EventFilterMenu } from '../../components/event/filter/EventFilterMenu'
import { EventListTab } from '../../components/event/filter/eventFilters'
import { useEventFilters } from '../../components/event/filter/useEventFilters'
import { type ListState, PagedList, usePagedList } from '../../components/generic/PagedList'
import { PreferencesIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import '../../dsc/style/tabStrip.css'
import './EventsPage.css'

/** Events that concern the viewer, with filters. */
export default function EventsPage() {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { tab, to } = useEventFilters()
  const List = LISTS[tab]
  const tabs = {
    [EventListTab.events_in_my_groups]: capitalizeWords(t('common:events_in_my_groups', 'Events in my groups')),
    [EventListTab.my_events]: capitalizeWords(t('common:my_events', 'My events')),
    [EventListTab.bookmarked]: t('common:bookmarked', 'Bookmarked'),
  }
  return (
    <div className="events-page">
      <header>
        <h1>{t('common:events', 'Events')}</h1>
        <button type="button" onClick={() => newModal(<EventFilterMenu />, { className: 'full-height no-bottom-padding' })}>
          <span>
            <ActiveFilterSummary />
          </span>
          <PreferencesIcon size={20} />
        </button>
      </header>
      <nav className="tab-strip events-page-tabs" aria-label={t('common:events', 'Events')}>
        {Object.entries(tabs).map(([name, label]) => (
          <Link key={name} to={to({ tab: name })} aria-current={name === tab ? 'page' : undefined}>
            {label}
          </Link>
        ))}
      </nav>
      <h2 className="out-of-sight">{tabs[tab]}</h2>
      <List key={tab} />
    </div>
  )
}

function useListVariables() {
  const { filter, hideActive, search, order, locationType, location, distance } = useEventFilters()
  const dayEnds = new Date(new Date().setHours(24, 0, 0, 0)).toISOString()
  return { filter, dayEnds, hideActive, searchQuery: search, sortType: order, locationType, location, distance }
}

const renderEvent = (event: ListedEvent) => <EventCard event={event} showActions />

function Events({ list }: { list: ListState<ListedEvent> }) {
  const { t } = useTranslation()
  const empty = {
    declaration: t('common:events_page.no_events_1', 'No events match your filter criteria'),
    instruction: t('common:events_page.no_events_2', 'Please try widening your search to find some events'),
  }
  return (
    <PagedList list={list} empty={empty}>
      {(events) => <CardList cards={events}>{renderEvent}</CardList>}
    </PagedList>
  )
}

function EventsInMyGroupsList() {
  const variables = useListVariables()
  return <Events list={usePagedList({ query: GetEventsInMyGroups, variables, getPage: (data) => data.getEventsInMyGroups })} />
}

function BookmarkedEventsList() {
  const variables = useListVariables()
  return <Events list={usePagedList({ query: MyBookmarkedEvents, variables, getPage: (data) => data.myBookmarkedEvents })} />
}

function MyEventsList() {
  const variables = useListVariables()
  return <Events list={usePagedList({ query: GetMyEvents, variables, getPage: (data) => data.getMyEvents })} />
}

const LISTS = { events_in_my_groups: EventsInMyGroupsList, bookmarked: BookmarkedEventsList, my_events: MyEventsList }

import type { ContentCard } from '../card/contentCard'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

/** The steps of an event group's form. */
export type EventGroupStep = 'overview' | 'dateTime' | 'location' | 'itinerary' | 'sponsors' | 'tickets'

export const CreateEventGroupForm = notBuiltYet<{ parentId: string }>('New event group')
export const EditEventGroup = notBuiltYet<{ group: { _id: string }; initialStep?: EventGroupStep }>('Edit event')

export const CreateEventListingForm = lazyScreen(() => import('./form/CreateEventListingForm'))
export const UpdateEventListing = lazyScreen(() => import('./form/UpdateEventListing'))

// The blocks of an event group, each for its id.
export const EventDetailsCard = lazyScreen(() => import('./blocks/EventDetailsCard'))
export const EventSponsorsCard = lazyScreen(() => import('./blocks/EventSponsorsCard'))
export const EventSpeakersCard = lazyScreen(() => import('./blocks/EventSpeakersCard'))
export const EventSessionsCard = lazyScreen(() => import('./blocks/EventSessionsCard'))

export interface EventGroupOptions {
  eventCard: Pick<ContentCard, 'aliases'>
}
export const EventGroupDetailsSidebar = lazyScreen(() => import('./EventGroupDetailsSidebar'))

export interface EventListingOptions {
  eventCard: ContentCard
  eventData: ContentCard['eventOverviewDetails']
  eventImage?: string | null
  initialView: 'details'
}
export const EventListingDetailsSidebar = lazyScreen(() => import('./EventListingDetailsSidebar'))

export const EventsPage = lazyScreen(() => import('../../pages/events/EventsPage'))

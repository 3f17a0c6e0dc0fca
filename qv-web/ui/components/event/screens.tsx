import type { ContentCard } from '../card/contentCard'
import { lazyScreen } from '../generic/lazyScreen'

/** The steps of an event group's form. */
export type EventGroupStep = 'overview' | 'dateAndTime' | 'itinerary' | 'tickets' | 'sponsors' | 'preview'

export const CreateEventGroupForm = lazyScreen(() => import('./form/CreateEventGroupForm'))
export const EditEventGroup = lazyScreen(() => import('./form/EditEventGroup'))
export const EditEventGroupForCard = lazyScreen(() => import('./form/EditEventGroupForCard'))

export const CreateEventListingForm = lazyScreen(() => import('./form/CreateEventListingForm'))
export const UpdateEventListing = lazyScreen(() => import('./form/UpdateEventListing'))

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

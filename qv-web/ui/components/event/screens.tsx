// An event is either a single card (an event listing) or a group with sessions, speakers, sponsors and tickets (an event group). Both look
// alike in lists, and their forms (`form`) share sections.
// Days are stored as whole days in UTC, and times as instants that are shown in the event's time zone. When an event moves to other days,
// its sessions move along if they all fit.
// The events page keeps its filters in the URL (`filter/eventQuery.ts`). An event group's dashboards begin with its `blocks`. An empty
// block is shown only to people who can fill it.

import type { ContentCard } from '../card/contentCard'
import { lazyScreen } from '../generic/lazyScreen'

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

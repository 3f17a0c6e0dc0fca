// An event is a card of its own, or a group with sessions, speakers, sponsors and tickets. Both are shown alike, and their
// forms (`form`) share their sections.
// Days are whole days in UTC; hours hold on the clock of the event's zone. An event that moves takes its sessions along,
// which lie within its days.
// What the events page lists stands in its address (`filter/eventQuery.ts`). An event group's dashboards begin with its
// `blocks`; one that has nothing to say is seen only by those who can fill it.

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

import type { TimeAndPlaceSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import type { ContentCard } from '../../card/contentCard'
import { getLocationDraft, getTimeDraft, getZone, type OverviewDraft, type TimeDraft, toEventTime, toLocationSettings } from './eventDraft'

export interface EventListingFormState {
  overview: OverviewDraft
  time: TimeDraft
  zone: string
  rsvpLink: string
}

type Listing = Pick<ContentCard, 'title' | 'description' | 'media' | 'eventOverviewDetails'>

export function getEventListingFormState(card?: Listing): EventListingFormState {
  const details = card?.eventOverviewDetails
  const isLegacy = details?.eventLocationSettings === null
  const textOf = (name: 'title' | 'description') => (isLegacy ? card?.[name] : details?.[name]) || card?.[name] || ''
  const picture = card?.media?.thumb ?? ''
  return {
    overview: {
      title: textOf('title'),
      description: textOf('description'),
      coverImage: picture,
      thumbnail: picture,
      place: getLocationDraft(details),
    },
    time: getTimeDraft(details),
    zone: getZone(details),
    rsvpLink: details?.rsvpLink ?? '',
  }
}

export function toListingInput({ overview, time, zone, rsvpLink }: EventListingFormState) {
  const { title, description, coverImage, place } = overview
  const eventOverviewDetails: TimeAndPlaceSettingsInput = {
    title,
    description,
    rsvpLink,
    ...toEventTime(time, zone),
    eventLocationSettings: toLocationSettings(place),
  }
  return { title, body: description, description, mediaThumb: coverImage, eventOverviewDetails }
}

/** The changed fields, and their previous values. A legacy event gets location settings with its first edit. */
export function getListingUpdate(card: Listing, before: EventListingFormState, after: EventListingFormState) {
  const isLegacy = card.eventOverviewDetails?.eventLocationSettings === null
  const [previous, next] = [toListingInput(before), toListingInput(after)]
  if (isLegacy) {
    // Send all event details, and clear the old link: it is now part of the location settings.
    previous.eventOverviewDetails = {}
    next.eventOverviewDetails.link = ''
  }
  return { ...changesSince(previous, next), before: changesSince(next, previous) }
}

import type { TimeAndPlaceSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ContentCard } from '../../card/contentCard'
import { changesOf } from './changesOf'
import { getPlaceDraft, getTimeDraft, getZone, type OverviewDraft, type TimeDraft, toEventTime, toPlaceInput } from './eventDraft'

export interface ListingDraft {
  overview: OverviewDraft
  time: TimeDraft
  zone: string
  rsvpLink: string
}

type Listing = Pick<ContentCard, 'title' | 'description' | 'media' | 'eventOverviewDetails'>

export function getListingDraft(card?: Listing): ListingDraft {
  const details = card?.eventOverviewDetails
  const isFormer = details?.eventLocationSettings === null
  const textOf = (name: 'title' | 'description') => (isFormer ? card?.[name] : details?.[name]) || card?.[name] || ''
  const picture = card?.media?.thumb ?? ''
  return {
    overview: {
      title: textOf('title'),
      description: textOf('description'),
      coverImage: picture,
      thumbnail: picture,
      place: getPlaceDraft(details),
    },
    time: getTimeDraft(details),
    zone: getZone(details),
    rsvpLink: details?.rsvpLink ?? '',
  }
}

/** An event listing as the server takes it. */
export function toListingInput({ overview, time, zone, rsvpLink }: ListingDraft) {
  const { title, description, coverImage, place } = overview
  const eventOverviewDetails: TimeAndPlaceSettingsInput = {
    ...{ title, description, rsvpLink },
    ...toEventTime(time, zone),
    eventLocationSettings: toPlaceInput(place),
  }
  return { title, body: description, description, mediaThumb: coverImage, eventOverviewDetails }
}

/** What an edit has changed. An event from before there were places gets one with its first edit. */
export function getListingUpdate(card: Listing, before: ListingDraft, after: ListingDraft) {
  const { eventOverviewDetails, ...sent } = toListingInput(after)
  const { eventOverviewDetails: formerDetails, ...formerly } = toListingInput(before)
  const isFormer = card.eventOverviewDetails?.eventLocationSettings === null
  const details = isFormer ? { ...eventOverviewDetails, link: '' } : changesOf(formerDetails, eventOverviewDetails)
  return { ...changesOf(formerly, sent), ...(Object.keys(details).length > 0 && { eventOverviewDetails: details }) }
}

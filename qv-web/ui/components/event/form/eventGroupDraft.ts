import {
  EventLocationType,
  type GroupSettingsInput,
  GroupSubtype,
  type TimeAndPlaceSettingsInput,
  ViewPermission,
} from 'qv-core/graphql/generated/schemaTypes'
import { changesSince, isSame, mergeRecord } from 'qv-core/rules/merge/mergeRecords'
import { randomId } from 'qv-core/utilities/randomId'
import { type TicketProductState, toProductInput } from '../../commerce/selling/productEntry'
import type { EventGroup } from '../EventGroupSummary'
import { isInPerson, isVirtual } from '../eventTypes'
import { type Speaker, userToSpeaker } from '../speaker'
import {
  fits,
  getLocationDraft,
  getTimeDraft,
  getZone,
  isLocationReady,
  isTimeReady,
  type LocationDraft,
  MAX_TITLE_LENGTH,
  type OverviewDraft,
  type TimeDraft,
  toEventTime,
  toLocationSettings,
} from './eventDraft'

/** Part of an event, with its own time and location. */
export interface SessionState {
  id: string
  title: string
  headline: string
  description: string
  link: string
  rsvpLink: string
  time: TimeDraft
  place: LocationDraft
  speakers: Speaker[]
}

export interface SponsorTier {
  id: string
  name: string
  order: number
}

export interface SponsorState {
  id: string
  name: string
  link: string
  logo: string
  /** The tier's id, which stays the same when the tier is renamed. */
  tier: string
}

export interface SponsorsDraft {
  description: string
  tiers: SponsorTier[]
  sponsors: SponsorState[]
}

const SETTINGS = {
  protectionLevel: ViewPermission.Public as ViewPermission,
  recommendations: false,
  groupChatroom: false,
  adminChatroom: false,
  approvalRequired: false,
  registrationTitle: '',
  registrationDescription: '',
  registrationActionText: '',
  canMembersSuggestEdits: false,
  enableGroupNewsfeed: false,
}
export type EventSettings = typeof SETTINGS & { isTemplate: boolean }

export interface EventGroupFormState {
  overview: OverviewDraft
  time: TimeDraft
  zone: string
  itinerary: SessionState[]
  /** The first day that the event had when `itinerary` was last changed. Shows how far the event has been moved since. */
  itinerarySince: string
  /** The place that the event had at that time. Missing in drafts from earlier releases. */
  placeSince?: LocationDraft
  products: TicketProductState[]
  sponsors: SponsorsDraft
  settings: EventSettings
}

type StoredSession = NonNullable<EventGroup['timeAndPlaceSettings']>[number]

/** The times are read and saved in the event's time zone. */
const toSessionDraft = (session: StoredSession, zone: string): SessionState => ({
  id: session._id ?? randomId(),
  title: session.title ?? '',
  headline: session.headline ?? '',
  description: session.description ?? '',
  link: session.link ?? '',
  rsvpLink: session.rsvpLink ?? '',
  time: getTimeDraft({ ...session, timeZone: { name: zone } }),
  place: getLocationDraft(session),
  speakers: session.speakerSettings?.aliases?.flatMap((alias) => ('user' in alias && alias.user ? userToSpeaker(alias.user) : [])) ?? [],
})

/** A new session starts with the event's time and location. */
export const createEmptySession = ({ overview, time }: Pick<EventGroupFormState, 'overview' | 'time'>): SessionState => ({
  id: randomId(),
  title: '',
  headline: '',
  description: '',
  link: '',
  rsvpLink: '',
  speakers: [],
  time: { ...time, days: { startDay: time.days.startDay, endDay: time.days.startDay }, furtherDates: [] },
  place: overview.place,
})

function getSponsorsDraft(event: EventGroup['eventOverviewDetails']): SponsorsDraft {
  const stored = event?.sponsorSettings?.tiers ?? []
  return {
    description: event?.sponsorSettings?.description ?? '',
    tiers: stored.map(({ _id, name, order }) => ({ id: _id, name: name ?? '', order: order ?? 0 })),
    sponsors: stored.flatMap(
      ({ _id: tier, sponsors }) =>
        sponsors?.map(({ _id, name, link, logo }) => ({ id: _id, name: name ?? '', link: link ?? '', logo: logo ?? '', tier })) ?? [],
    ),
  }
}

export function getEventGroupDraft(group?: EventGroup): EventGroupFormState {
  const { profile, eventOverviewDetails: details, timeAndPlaceSettings: sessions, isTemplate } = group ?? {}
  const settings = Object.entries(SETTINGS).map(([name, defaultValue]) => [
    name,
    group?.settings?.[name as keyof typeof SETTINGS] ?? defaultValue,
  ])
  const [zone, time, place] = [getZone(details), getTimeDraft(details), getLocationDraft(details)]
  return {
    overview: {
      title: details?.title || profile?.full_name || '',
      description: details?.description ?? '',
      thumbnail: profile?.picture ?? '',
      coverImage: profile?.coverPhoto ?? '',
      place,
    },
    time,
    zone,
    itinerary: sessions?.map((session) => toSessionDraft(session, zone)) ?? [],
    itinerarySince: time.days.startDay,
    placeSince: place,
    products: group?.products ?? [],
    sponsors: getSponsorsDraft(details),
    settings: { ...(Object.fromEntries(settings) as typeof SETTINGS), isTemplate: isTemplate ?? false },
  }
}

/** The defaults of a new event. In a closed group, such as a class, it isn't public unless the organizer chooses so. */
export function getNewEventDraft(isInClosedGroup: boolean): EventGroupFormState {
  const draft = getEventGroupDraft()
  const closed = isInClosedGroup ? { protectionLevel: ViewPermission.Private, approvalRequired: true } : {}
  return { ...draft, settings: { ...draft.settings, ...closed } }
}

const toSpeakerSettings = (speakers: readonly string[]) => ({
  aliases: [...new Set(speakers)].map((url) => ({ url, type: 'alias_user' })),
})

const toSessionInput = ({ id, time, place, speakers, ...texts }: SessionState, zone: string): TimeAndPlaceSettingsInput => ({
  ...texts,
  _id: id,
  ...toEventTime(time, zone),
  eventLocationSettings: toLocationSettings(place),
  speakerSettings: toSpeakerSettings(speakers.map(({ _id }) => _id)),
})

const toSponsorSettings = ({ description, tiers, sponsors }: SponsorsDraft) => ({
  description,
  tiers: tiers.map(({ id, name, order }) => ({
    _id: id,
    name,
    order,
    sponsors: sponsors.filter(({ tier }) => tier === id).map(({ id: _id, name, link, logo }) => ({ _id, name, link, logo })),
  })),
})

/** Whether a session lies between the first and last day of its event. */
export function isWithinEvent({ time: { days } }: Pick<SessionState, 'time'>, event: TimeDraft): boolean {
  const lastDays = [event.days.endDay, ...event.furtherDates.map(({ endDate }) => endDate?.slice(0, 10) ?? '')]
  return days.startDay >= event.days.startDay && lastDays.some((day) => days.endDay <= day)
}

/** Whether a session is within the event's visible hours. Exceptions may be intended, so they only cause a warning. */
export function isWithinHours(session: TimeDraft, event: TimeDraft): boolean {
  if (!isTimeReady(session) || !isTimeReady(event)) return true
  const [sessionTime, eventTime] = [toEventTime(session, 'UTC'), toEventTime(event, 'UTC')]
  return (
    (!event.displayStartTime || sessionTime.startTime >= eventTime.startTime) &&
    (!event.displayEndTime || sessionTime.endTime <= eventTime.endTime)
  )
}

const DAY = 24 * 60 * 60 * 1000

const daysBetween = (from: string, to: string) => Math.round((Date.parse(to) - Date.parse(from)) / DAY)

function moveSession(session: SessionState, days: number): SessionState {
  const move = (day: string) => (day ? new Date(Date.parse(day) + days * DAY).toISOString().slice(0, 10) : day)
  const { startDay, endDay } = session.time.days
  return { ...session, time: { ...session.time, days: { startDay: move(startDay), endDay: move(endDay) } } }
}

const isAtEvent = ({ type, link, venue }: LocationDraft, event: LocationDraft) =>
  (!isInPerson(type) || (isInPerson(event.type) && isSame(venue.location, event.venue.location))) &&
  (!isVirtual(type) || (isVirtual(event.type) && link === event.link))

/**
 * Moves a session at the event's address or link with it. Otherwise, it would go on naming the old one, which may be somebody's home. What
 * else it says about its place, such as the room, stays.
 */
function followEvent(session: SessionState, before: LocationDraft | undefined, now: LocationDraft): SessionState {
  if (!before || !isAtEvent(session.place, before)) return session
  const { type } = session.place
  const place = mergeRecord(before, session.place, now)
  if (isInPerson(type) && !isInPerson(now.type)) return { ...session, place: { ...place, type: now.type, link: now.link } }
  // If the event is now online too, its sessions needn't be.
  return { ...session, place: isAtEvent({ ...place, type }, now) ? { ...place, type } : place }
}

/**
 * Adapts the sessions to a change of the event's place and days. They only move to other days if some are now outside of the event, and
 * only if all of them fit after the move. This is always calculated from their original values, so that a half-typed date does no harm.
 */
export function getItinerary(state: EventGroupFormState) {
  const { itinerarySince, placeSince, overview, time } = state
  const itinerary = state.itinerary.map((session) => followEvent(session, placeSince, overview.place))
  const fitsIn = (sessions: SessionState[]) => sessions.every((session) => isWithinEvent(session, time))
  if (fitsIn(itinerary)) return itinerary
  const days = daysBetween(itinerarySince, time.days.startDay)
  const moved = days ? itinerary.map((session) => moveSession(session, days)) : itinerary
  return fitsIn(moved) ? moved : itinerary
}

export function toEventGroupInput(state: EventGroupFormState) {
  const { overview, time, zone, products, sponsors, settings } = state
  const itinerary = getItinerary(state)
  const { title, description, thumbnail, coverImage, place } = overview
  const { isTemplate, ...groupSettings } = settings
  const eventOverviewDetails: TimeAndPlaceSettingsInput = {
    title,
    description,
    ...toEventTime(time, zone),
    eventLocationSettings: toLocationSettings(place),
    sponsorSettings: toSponsorSettings(sponsors),
    speakerSettings: toSpeakerSettings(itinerary.flatMap(({ speakers }) => speakers.map(({ _id }) => _id))),
  }
  return {
    name: title,
    picture: thumbnail,
    coverPhoto: coverImage,
    subtype: GroupSubtype.Event,
    isTemplate,
    settings: groupSettings satisfies GroupSettingsInput,
    eventOverviewDetails,
    timeAndPlaceSettings: itinerary.map((session) => toSessionInput(session, zone)),
    products: products.map((product) => toProductInput(product, true)),
  }
}

/** The changed fields, and their previous values. */
export function getEventGroupUpdate(_id: string, before: EventGroupFormState, after: EventGroupFormState) {
  const [previous, next] = [toEventGroupInput(before), toEventGroupInput(after)]
  return { input: { _id, ...changesSince(previous, next) }, before: { _id, ...changesSince(next, previous) } }
}

/**
 * If one user adds a session while another moves the event, the session stays on its old day. Returns the update that moves such sessions.
 * `since` is the event's first day when the edit began.
 */
export function getLeftBehindUpdate(group: EventGroup, since: string) {
  const draft = getEventGroupDraft(group)
  const days = daysBetween(since, draft.time.days.startDay)
  if (!days) return undefined
  const itinerary = draft.itinerary.map((session) => {
    const moved = moveSession(session, days)
    return !isWithinEvent(session, draft.time) && isWithinEvent(moved, draft.time) ? moved : session
  })
  const update = getEventGroupUpdate(group._id, draft, { ...draft, itinerary })
  return update.input.timeAndPlaceSettings && update
}

export const isSessionReady = ({ title, time, place }: SessionState, event: TimeDraft) =>
  fits(title, MAX_TITLE_LENGTH) &&
  isTimeReady(time) &&
  isWithinEvent({ time }, event) &&
  (place.type === EventLocationType.VirtualAndInPerson || isLocationReady(place))

export const isSponsorReady = ({ name, logo, tier }: SponsorState) => fits(name, MAX_TITLE_LENGTH) && Boolean(logo && tier)

export const isTierReady = ({ name, order }: SponsorTier) => fits(name, MAX_TITLE_LENGTH) && Number.isInteger(order)

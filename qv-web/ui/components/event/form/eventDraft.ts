import { EventLocationType, type TimeAndPlaceSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { toInstants } from 'qv-core/rules/clockTimes'
import { getEventDays } from 'qv-core/rules/eventEnd'
import { formatDate } from 'qv-core/utilities/formatDate'
import type { DayRange } from '../../../dsc/input/dayRange'
import { type LocationValue, normalizeLocation, type StoredLocation, toAddressInput } from '../../../dsc/location/locationValue'
import type { CalendarEvent } from '../calendarEntry'
import { type DateRange, isInPerson, isVirtual } from '../eventTypes'
import { getTimeZoneOption } from '../timeZones'

// The forms hold dates and times in the event's time zone. They are converted to instants only when the event is sent, so that neither the
// user's time zone nor the choice of another zone changes them.

export interface TimeDraft {
  days: DayRange
  /** Further date ranges, which the forms don't show. */
  furtherDates: DateRange[]
  /** "19:30" */
  startClock: string
  endClock: string
  displayStartTime: boolean
  displayEndTime: boolean
}

export interface LocationDraft {
  type: EventLocationType
  link: string
  platformName: string
  venue: { name: string; link: string; location?: LocationValue }
}

export interface OverviewDraft {
  title: string
  description: string
  coverImage: string
  thumbnail: string
  place: LocationDraft
}

interface StoredEvent extends CalendarEvent {
  eventLocationSettings?:
    | (NonNullable<CalendarEvent['eventLocationSettings']> & { venue?: { location?: StoredLocation | null } | null })
    | null
}

export const getZone = (event?: StoredEvent | null) => event?.timeZone?.name || getTimeZoneOption().value

const toDay = (date: string | null | undefined) => formatDate(date, 'YYYY-MM-DD', 'UTC')

const MINUTE = 60 * 1000
const HOUR = 60 * MINUTE

/** The times of an event for its form. A new event starts at the next full hour, so that it isn't in the past when it is published. */
export function getTimeDraft(event: StoredEvent | null | undefined, now = Date.now()): TimeDraft {
  const zone = getZone(event)
  const [first, ...furtherDates] = event?.dates?.length ? event.dates : [{ startDate: event?.date, endDate: event?.date }]
  const startDay = toDay(first.startDate) || formatDate(now + HOUR, 'YYYY-MM-DD', zone)
  const clockOf = (time: string | null | undefined) => formatDate(time, 'HH:mm', zone)
  const fullHour = (hours: number) => formatDate(now + hours * HOUR, 'HH:00', zone)
  return {
    days: { startDay, endDay: toDay(first.endDate) || startDay },
    furtherDates: furtherDates.map(({ startDate, endDate }) => ({ startDate, endDate })),
    startClock: clockOf(event?.startTime) || fullHour(1),
    endClock: clockOf(event?.endTime) || fullHour(2),
    displayStartTime: event?.displayStartTime ?? true,
    displayEndTime: event?.displayEndTime ?? true,
  }
}

const minutesOf = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3))

/** Changes the start and keeps the duration. If the event lasts several days, its end stays. */
export function changeStart({ startClock: before, endClock, ...time }: TimeDraft, startClock: string): TimeDraft {
  const isOneDay = time.days.startDay === time.days.endDay
  if (!isOneDay || !before || !startClock || !endClock) return { ...time, startClock, endClock }
  const end = (minutesOf(endClock) + minutesOf(startClock) - minutesOf(before) + 24 * 60) % (24 * 60)
  return { ...time, startClock, endClock: [end / 60, end % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':') }
}

const midnight = (day: string) => `${day}T00:00:00.000Z`

/** The stored dates, with the instants of the first start and the last end. */
export function toEventTime({ days, furtherDates, startClock, endClock, ...shown }: TimeDraft, zone: string) {
  const dates = [{ startDate: midnight(days.startDay), endDate: midnight(days.endDay) }, ...furtherDates]
  const instants = toInstants(getEventDays({ dates }), minutesOf(startClock) * MINUTE, minutesOf(endClock) * MINUTE, zone)
  return { ...shown, dates, ...instants, timeZone: { name: zone } }
}

/** While a date is being typed, it may be empty or have a year such as 20270, which ISO dates can't contain. */
export const isTimeReady = ({ days: { startDay, endDay }, startClock, endClock }: TimeDraft) =>
  Boolean(Date.parse(midnight(startDay)) <= Date.parse(midnight(endDay)) && startClock && endClock)

/** Legacy events have no location type, only an address or a link. */
function getLegacyLocationType({ link, location }: StoredEvent) {
  if (!link) return EventLocationType.InPerson
  return location?.formatted_address ? EventLocationType.VirtualAndInPerson : EventLocationType.Virtual
}

export function getLocationDraft(event: StoredEvent | null | undefined): LocationDraft {
  const place = event?.eventLocationSettings
  const isLegacy = place === null
  const { name, link, location } = place?.venue ?? {}
  return {
    type: isLegacy ? getLegacyLocationType(event!) : (place?.type ?? EventLocationType.InPerson),
    link: (isLegacy ? event?.link : place?.link) ?? '',
    platformName: place?.platformName ?? '',
    venue: { name: name ?? '', link: link ?? '', location: normalizeLocation(isLegacy ? event?.location : location) ?? undefined },
  }
}

export const toLocationSettings = ({
  venue,
  ...place
}: LocationDraft): NonNullable<TimeAndPlaceSettingsInput['eventLocationSettings']> => ({
  ...place,
  venue: { ...venue, location: venue.location && toAddressInput(venue.location) },
})

export const MAX_TITLE_LENGTH = 50
export const fits = (text: string | undefined, maxLength: number) => Boolean(text?.trim()) && text!.length <= maxLength

export const isLocationReady = ({ type, link, venue }: LocationDraft) =>
  (!isInPerson(type) || Boolean(venue.location?.formatted_address?.trim())) && (!isVirtual(type) || link.trim() !== '')

export const isOverviewReady = ({ title, place }: Pick<OverviewDraft, 'title' | 'place'>) =>
  fits(title, MAX_TITLE_LENGTH) && isLocationReady(place)

import { fromZonedTime } from 'qv-core/rules/zonedTime'
import { formatDate } from 'qv-core/utilities/formatDate'
import { compact } from 'qv-core/utilities/objects'
import type { EventLocation } from './eventPlace'
import { type EventTime, isInPerson, isVirtual } from './eventTypes'

/** An event as calendars want to know it. */
export interface CalendarEntry {
  title: string
  description: string
  location: string
  /** What a clock in the event's zone shows: "20240301T170000". */
  startDatetime: string
  endDatetime: string
  /** Without one the times hold wherever the reader is. */
  timezone: string | null
  allDay: boolean
}

export interface CalendarEvent extends EventTime {
  title?: string | null
  description?: string | null
  allDay?: boolean | null
  /** The one day of older events. */
  date?: string | null
  link?: string | null
  location?: { formatted_address?: string | null } | null
  eventLocationSettings?: EventLocation | null
}

const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR
/** For an event that doesn't say when it ends. Calendars refuse one that ends as it begins. */
const DEFAULT_LENGTH = 2 * HOUR
const toClock = (time: string) => Date.parse(time.replace(/^(....)(..)(..)T(..)(..)(..)$/, '$1-$2-$3T$4:$5:$6Z'))
const asText = (clock: number) => formatDate(clock, 'YYYYMMDDTHHmmss', 'UTC')

/** The place that holds now: the record keeps what another kind of place has hidden. Events from before there were places have none. */
function placeOf({ link, location, eventLocationSettings: place }: CalendarEvent): string {
  if (!place?.type) return link || location?.formatted_address || ''
  const venue = [place.venue?.name, place.venue?.location?.formatted_address]
  return compact([...(isInPerson(place.type) ? venue : []), isVirtual(place.type) && place.link]).join(', ')
}

/** Nothing for an event without a day. */
export function getCalendarEntry(event: CalendarEvent): CalendarEntry | null {
  const { dates, date, startTime, endTime, timeZone, displayStartTime, displayEndTime } = event
  const { startDate, endDate } = dates?.[0] ?? { startDate: date, endDate: date }
  const firstDay = formatDate(startDate, 'YYYYMMDD', 'UTC')
  if (!firstDay) return null
  const lastDay = formatDate(endDate, 'YYYYMMDD', 'UTC') || firstDay
  const allDay = event.allDay || !startTime || (displayStartTime === false && displayEndTime === false)
  const timeOf = (time: string | null | undefined) => formatDate(time, 'HHmmss', timeZone?.name)

  const startDatetime = `${firstDay}T${allDay ? '000000' : timeOf(startTime)}`
  const midnight = `${lastDay}T235900`
  const endDatetime = allDay ? midnight : `${lastDay}T${timeOf(endTime) || timeOf(startTime)}`
  const length = toClock(endDatetime) - toClock(startDatetime)
  // What ends at one in the morning ends on the next day. An hour that nobody sees may be the one that the form began with.
  const lateEnd = displayEndTime === false ? midnight : asText(toClock(endDatetime) + DAY)
  return {
    title: event.title ?? '',
    description: event.description ?? '',
    location: placeOf(event),
    startDatetime,
    endDatetime: length > 0 ? endDatetime : length < 0 ? lateEnd : asText(toClock(endDatetime) + DEFAULT_LENGTH),
    timezone: timeZone?.name ?? null,
    allDay,
  }
}

export function getGoogleCalendarLink({ title, description, location, startDatetime, endDatetime, timezone }: CalendarEntry): string {
  const query = new URLSearchParams({
    action: 'TEMPLATE',
    text: title,
    dates: `${startDatetime}/${endDatetime}`,
    details: description,
    location,
    ...(timezone && { ctz: timezone }),
  })
  return `https://calendar.google.com/calendar/render?${query}`
}

const escapeText = (text: string) => text.replace(/[\\;,]/g, '\\$&').replace(/\r?\n/g, '\\n')

/** A line has 75 bytes at most and goes on behind a blank. */
function foldLine(line: string) {
  const encoder = new TextEncoder()
  const lines = ['']
  let size = 0
  for (const sign of line) {
    const bytes = encoder.encode(sign).length
    if (size + bytes > 74) {
      lines.push(' ')
      size = 1
    }
    lines[lines.length - 1] += sign
    size += bytes
  }
  return lines.join('\r\n')
}

function timeLines({ startDatetime, endDatetime, timezone, allDay }: CalendarEntry): string[] {
  if (allDay) {
    // The end is the first day that no longer belongs to it.
    const end = asText(toClock(endDatetime) + DAY)
    return [`DTSTART;VALUE=DATE:${startDatetime.slice(0, 8)}`, `DTEND;VALUE=DATE:${end.slice(0, 8)}`]
  }
  // As an instant it needs no description of the zone, which calendars read in different ways.
  const instant = (time: string) => (timezone ? `${asText(fromZonedTime(toClock(time), timezone).getTime())}Z` : time)
  return [`DTSTART:${instant(startDatetime)}`, `DTEND:${instant(endDatetime)}`]
}

/** The event as a file that every calendar opens. */
export function getCalendarFile(entry: CalendarEntry, uid: string, now = Date.now()): string {
  return [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Quorvane//Events//EN',
    'BEGIN:VEVENT',
    `UID:${uid}`,
    `DTSTAMP:${asText(now)}Z`,
    ...timeLines(entry),
    `SUMMARY:${escapeText(entry.title)}`,
    `DESCRIPTION:${escapeText(entry.description)}`,
    `LOCATION:${escapeText(entry.location)}`,
    'END:VEVENT',
    'END:VCALENDAR',
    '',
  ]
    .map(foldLine)
    .join('\r\n')
}

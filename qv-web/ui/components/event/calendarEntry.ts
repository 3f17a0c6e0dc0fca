import { fromZonedTime } from 'qv-core/rules/zonedTime'
import { formatDate } from 'qv-core/utilities/formatDate'
import { compact } from 'qv-core/utilities/objects'
import type { EventLocation } from './eventLocation'
import { type EventTime, isInPerson, isVirtual } from './eventTypes'

/** An event as calendars need it. */
export interface CalendarEntry {
  title: string
  description: string
  location: string
  /** Local time in the event's time zone, such as "20240301T170000". */
  startDatetime: string
  endDatetime: string
  /** Without a time zone, the times apply wherever the reader is. */
  timezone: string | null
  allDay: boolean
}

export interface CalendarEvent extends EventTime {
  title?: string | null
  description?: string | null
  allDay?: boolean | null
  /** The single date of a legacy event. */
  date?: string | null
  link?: string | null
  location?: { formatted_address?: string | null } | null
  eventLocationSettings?: EventLocation | null
}

const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR
/** The duration of an event without an end. Calendars reject events that end when they start. */
const DEFAULT_LENGTH = 2 * HOUR
const toClock = (time: string) => Date.parse(time.replace(/^(....)(..)(..)T(..)(..)(..)$/, '$1-$2-$3T$4:$5:$6Z'))
const asText = (clock: number) => formatDate(clock, 'YYYYMMDDTHHmmss', 'UTC')

/** Only uses the fields of the current location type, as events keep those of earlier types. Legacy events have no location type. */
function formatLocation({ link, location, eventLocationSettings: place }: CalendarEvent): string {
  if (!place?.type) return link || location?.formatted_address || ''
  const venue = [place.venue?.name, place.venue?.location?.formatted_address]
  return compact([...(isInPerson(place.type) ? venue : []), isVirtual(place.type) && place.link]).join(', ')
}

/** Null for an event without a date. */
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
  // An end before the start is on the next day. A hidden end may just be the form's default, so the event then lasts until midnight.
  const lateEnd = displayEndTime === false ? midnight : asText(toClock(endDatetime) + DAY)
  return {
    title: event.title ?? '',
    description: event.description ?? '',
    location: formatLocation(event),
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

/** A line has at most 75 bytes. Continuation lines begin with a space. */
function foldLine(line: string) {
  const encoder = new TextEncoder()
  const lines = ['']
  let size = 0
  for (const character of line) {
    const bytes = encoder.encode(character).length
    if (size + bytes > 74) {
      lines.push(' ')
      size = 1
    }
    lines[lines.length - 1] += character
    size += bytes
  }
  return lines.join('\r\n')
}

function timeLines({ startDatetime, endDatetime, timezone, allDay }: CalendarEntry): string[] {
  if (allDay) {
    // The end date is exclusive.
    const end = asText(toClock(endDatetime) + DAY)
    return [`DTSTART;VALUE=DATE:${startDatetime.slice(0, 8)}`, `DTEND;VALUE=DATE:${end.slice(0, 8)}`]
  }
  // An instant in UTC needs no time zone definition, which calendars interpret differently.
  const instant = (time: string) => (timezone ? `${asText(fromZonedTime(toClock(time), timezone).getTime())}Z` : time)
  return [`DTSTART:${instant(startDatetime)}`, `DTEND:${instant(endDatetime)}`]
}

/** The event as an iCalendar file. */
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

import { getEventEnd } from 'qv-core/rules/eventEnd'
import { formatDate } from 'qv-core/utilities/formatDate'
import type { DateRange, EventTime } from './eventTypes'
import abbreviations from './timeZoneAbbreviations.json'

// How an event's dates and times are shown.

const isOneDay = ({ startDate, endDate }: DateRange) => startDate === endDate

/** "Mar 1st - Mar 3rd 2024" or "Fri Mar 1st 2024". */
export function formatEventDateRange(range: DateRange): string {
  const { startDate, endDate } = range
  if (isOneDay(range)) return formatDate(startDate, 'ddd MMM Do YYYY', 'UTC')
  return `${formatDate(startDate, 'MMM Do', 'UTC')} - ${formatDate(endDate, 'MMM Do YYYY', 'UTC')}`
}

/** The zone's offset from UTC at that instant, in ms. */
const offsetAt = (instant: number, zone: string) => Date.parse(`${formatDate(instant, 'YYYY-MM-DDTHH:mm:ss', zone)}Z`) - instant

/** The abbreviation in use on the event's date: "EST" in winter, "EDT" in summer. */
function abbreviationOf({ timeZone, startTime }: EventTime): string {
  const zone = timeZone?.name ?? ''
  const standard = (abbreviations as Record<string, string>)[zone]
  const start = new Date(startTime ?? '')
  if (!standard || Number.isNaN(start.getTime())) return standard ?? ''
  try {
    const name = start.toLocaleTimeString('en-US', { timeZone: zone, timeZoneName: 'short' }).split(' ').at(-1) ?? standard
    // Browsers only know abbreviations of North American zones. These suit the offset that the same browser used for the time of day.
    if (!name.startsWith('GMT')) return name
    // Daylight saving time has the larger of the year's two offsets.
    const offsets = [0, 6].map((month) => offsetAt(Date.UTC(start.getUTCFullYear(), month), zone))
    return offsetAt(start.setMilliseconds(0), zone) === Math.min(...offsets) ? standard : name
  } catch {
    // The browser may not know the stored time zone.
    return standard
  }
}

const joinWords = (...words: string[]) => words.filter(Boolean).join(' ')

/** "Fri, Mar 1 - Mar 3" or "Fri, March 1st at 5:00 PM EST". */
export function formatEventDateTimeLabel(event: EventTime | null | undefined): string | null {
  const range = event?.dates?.[0]
  if (!range) return null
  if (!isOneDay(range)) return `${formatDate(range.startDate, 'ddd, MMM D', 'UTC')} - ${formatDate(range.endDate, 'MMM D', 'UTC')}`
  const day = formatDate(range.startDate, 'ddd, MMMM Do', 'UTC')
  const time = event.displayStartTime && formatDate(event.startTime, 'h:mm A', event.timeZone?.name || 'UTC')
  return time ? joinWords(day, 'at', time, abbreviationOf(event)) : day
}

const clockTimes = ({ startTime, endTime, timeZone }: EventTime) =>
  [startTime, endTime].map((time) => formatDate(time, 'h:mm A', timeZone?.name))

const formatSpan = (start: string, end: string) => [...new Set([start, end])].filter(Boolean).join(' - ')

/** "5:00 PM - 7:00 PM EST", "Until 7:00 PM EST" or "All Day". */
export function formatEventTimeLabel(event: EventTime): string {
  const { displayStartTime, displayEndTime } = event
  const [start, end] = clockTimes(event)
  if (displayStartTime === false && displayEndTime === false) return 'All Day'
  const time = displayStartTime === false ? `Until ${end}` : displayEndTime === false ? `Starting ${start}` : formatSpan(start, end)
  return time && joinWords(time, abbreviationOf(event))
}

/** The event's hours, or an empty text if it hides them. */
export function formatEventHours(event: EventTime & { allDay?: boolean | null }): string {
  const hidesHours = event.displayStartTime === false && event.displayEndTime === false
  return event.allDay ? 'All Day' : hidesHours ? '' : formatEventTimeLabel(event)
}

/** Like `formatEventTimeLabel`, but also includes times that the event hides. */
export function formatEventTimeRange(event: EventTime): string {
  const [start, end] = clockTimes(event)
  return joinWords(formatSpan(start, end), abbreviationOf(event))
}

export interface EventDateBadge {
  topDateDisplay: string | null
  bottomDateDisplay: string | null
  isMultipleDates: boolean
}

/** The month and day for a calendar badge. */
export function getEventDateBadge(event: Pick<EventTime, 'dates'> | null | undefined): EventDateBadge {
  const range = event?.dates?.[0]
  if (!range) return { topDateDisplay: null, bottomDateDisplay: null, isMultipleDates: false }
  const part = (pattern: string) => [range.startDate, range.endDate].map((date) => formatDate(date, pattern, 'UTC'))
  const [months, days] = [part('MMM'), part('DD')]
  return {
    topDateDisplay: [...new Set(months)].join(' - '),
    bottomDateDisplay: isOneDay(range) ? days[0] : days.join(' - '),
    isMultipleDates: !isOneDay(range),
  }
}

/** An event without a known end is never past. */
export const isEventPast = ({ eventOverviewDetails: event }: { eventOverviewDetails?: EventTime | null }) =>
  (getEventEnd(event ?? {}) ?? Number.POSITIVE_INFINITY) < Date.now()

/** Midnight of the same calendar date in the user's time zone. */
function toLocalDay(date: string | null | undefined): Date | undefined {
  const day = new Date(date ?? '')
  return Number.isNaN(day.getTime()) ? undefined : new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
}

/** The stored dates for the date picker. */
export const toDateRangeSelections = (ranges: readonly DateRange[]) =>
  ranges.map(({ startDate, endDate }) => ({ startDate: toLocalDay(startDate), endDate: toLocalDay(endDate), key: 'selection' }))

const pickDay = (pick: (...times: number[]) => number, days: (Date | undefined)[], fallback: Date) =>
  new Date(pick(...[fallback, ...days].flatMap((day) => (day ? [day.getTime()] : []))))

export const getEarliestStartDate = (ranges: readonly DateRange[], fallback: Date) =>
  pickDay(
    Math.min,
    ranges.map(({ startDate }) => toLocalDay(startDate)),
    fallback,
  )

export const getLatestEndDate = (ranges: readonly DateRange[], fallback: Date) =>
  pickDay(
    Math.max,
    ranges.map(({ endDate }) => toLocalDay(endDate)),
    fallback,
  )

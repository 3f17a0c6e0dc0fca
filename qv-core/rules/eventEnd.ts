import { fromZonedTime, toZonedTime } from './zonedTime'

export interface EventTime {
  /** Whole days in UTC. */
  dates?: readonly { startDate?: string | null; endDate?: string | null }[] | null
  /** The day of older events, until they get `dates`. */
  date?: string | null
  endTime?: string | null
  displayEndTime?: boolean | null
  timeZone?: { name?: string | null } | null
}

const DAY = 24 * 60 * 60 * 1000

export const getEventDays = ({ date, dates }: Pick<EventTime, 'date' | 'dates'>): number[] =>
  (dates?.length ? dates.flatMap(({ startDate, endDate }) => [startDate, endDate]) : [date]).flatMap((day) => Date.parse(day ?? '') || [])

/** When an event ends. Without a displayed end time, it ends with its last day in its own time zone. */
export function getEventEnd(event: EventTime): number | undefined {
  const zone = event.timeZone?.name
  const end = Date.parse(event.endTime ?? '') || undefined
  if (event.displayEndTime !== false) return end
  const days = getEventDays(event)
  if (end && days.length === 0) days.push(toZonedTime(end, zone))
  return days.length > 0 ? fromZonedTime(Math.floor(Math.max(...days) / DAY + 1) * DAY, zone).getTime() : undefined
}

import { fromZonedTime, toZonedTime } from './zonedTime'

interface EventTime {
  /** The days, whole ones in UTC. */
  dates?: readonly { startDate?: string | null; endDate?: string | null }[] | null
  /** The one day of older events. */
  date?: string | null
  endTime?: string | null
  displayEndTime?: boolean | null
  timeZone?: { name?: string | null } | null
}

const DAY = 24 * 60 * 60 * 1000

export const daysOf = ({ date, dates }: EventTime): number[] =>
  [date, ...(dates ?? []).flatMap(({ startDate, endDate }) => [startDate, endDate])].flatMap((day) => Date.parse(day ?? '') || [])

/** When an event is over. One that keeps its last hour open goes on until its last day has ended where it takes place. */
export function endOf(event: EventTime): number | undefined {
  const zone = event.timeZone?.name
  const end = Date.parse(event.endTime ?? '') || undefined
  if (event.displayEndTime !== false) return end
  const days = daysOf(event)
  if (end && days.length === 0) days.push(toZonedTime(end, zone))
  return days.length > 0 ? fromZonedTime(Math.floor(Math.max(...days) / DAY + 1) * DAY, zone).getTime() : undefined
}

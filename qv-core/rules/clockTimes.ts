import { type EventTime, getEventDays } from './eventEnd'
import { fromZonedTime, toZonedTime } from './zonedTime'

const DAY = 24 * 60 * 60 * 1000

/**
 * When an event starts and ends. `startClock` and `endClock` are the times of day in the event's time zone, in ms since midnight. An end
 * before the start is on the next day.
 */
export function toInstants(days: readonly number[], startClock: number, endClock: number, zone: string) {
  const at = (day: number, clock: number) => fromZonedTime(Math.floor(day / DAY) * DAY + clock, zone).toISOString()
  const lastDay = Math.max(...days)
  const startTime = at(Math.min(...days), startClock)
  const endTime = at(lastDay, endClock)
  return { startTime, endTime: endTime < startTime ? at(lastDay + DAY, endClock) : endTime }
}

/** Replaces the event's start and end by the times of day. Returns undefined for incomplete events and for other records. */
export function withClockTimes(record: object) {
  const event: EventTime & { startTime?: string | null } = record
  const zone = event.timeZone?.name
  const [start, end] = [event.startTime, event.endTime].map((time) => Date.parse(time ?? ''))
  if (!zone || !start || !end || getEventDays(event).length === 0) return undefined
  return { ...event, startTime: toZonedTime(start, zone) % DAY, endTime: toZonedTime(end, zone) % DAY, timeZone: { name: zone } }
}

/** Reverts `withClockTimes`. */
export const withInstants = (event: NonNullable<ReturnType<typeof withClockTimes>>) => ({
  ...event,
  ...toInstants(getEventDays(event), event.startTime, event.endTime, event.timeZone.name),
})

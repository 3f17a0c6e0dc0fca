import zones from '@vvo/tzdb/raw-time-zones.json'
import { fromZonedTime, toZonedTime } from 'qv-core/rules/zonedTime'

export type TimeZoneEntry = (typeof zones)[number]

export interface TimeZoneOption {
  value: string
  label: string
}

const byName = new Map(zones.map((zone) => [zone.name, zone]))

export const findTimeZone = (name: string | null | undefined): TimeZoneEntry | undefined => byName.get(name ?? '')

const browserZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

export const getBrowserTimeZone = () => findTimeZone(browserZone())

const toOption = ({ name, abbreviation, rawFormat }: TimeZoneEntry): TimeZoneOption => ({
  value: name,
  label: `(${abbreviation}) ${rawFormat}`,
})

export const getTimeZoneOptions = () => zones.map(toOption)

/** The option of a zone, or of the reader's own when there is no name. */
export function getTimeZoneOption(name?: string | null): TimeZoneOption {
  const value = name || browserZone()
  const zone = findTimeZone(value)
  return zone ? toOption(zone) : { value, label: value }
}

/** The same time on the clock in another zone. */
export function shiftTimeToZone({ time, timeZone }: { time: string; timeZone?: string | null }, target?: string | null): string {
  return fromZonedTime(toZonedTime(Date.parse(time), timeZone), target).toISOString()
}

/** A time of day in the zone, put onto a day of the reader's calendar. Without a time, the day itself. */
export function moveTimeToDate(time: Date | null | undefined, date = new Date(), zone?: string | null): string {
  if (!time || Number.isNaN(time.getTime())) return date.toISOString()
  const clock = new Date(toZonedTime(time.getTime(), zone))
  clock.setUTCFullYear(date.getFullYear(), date.getMonth(), date.getDate())
  return fromZonedTime(clock.getTime(), zone).toISOString()
}

export const joinIsoDateAndTime = (time: string, date: string) => `${date.split('T')[0]}T${time.split('T')[1]}`

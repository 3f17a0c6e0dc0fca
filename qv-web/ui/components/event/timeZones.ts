import zones from '@vvo/tzdb/raw-time-zones.json'
import { fromZonedTime, toZonedTime } from 'qv-core/rules/zonedTime'

export type TimeZoneEntry = (typeof zones)[number]

export interface TimeZoneOption {
  value: string
  label: string
}

const byName = new Map(zones.map((zone) => [zone.name, zone]))

export const findTimeZone = (name: string | null | undefined): TimeZoneEntry | undefined => byName.get(name ?? '')

/** Browsers that can't determine their time zone use UTC and call it "Etc/Unknown", a name that others don't know. */
const browserZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone.replace('Etc/Unknown', 'UTC')

export const getBrowserTimeZone = () => findTimeZone(browserZone())

const toOption = ({ name, abbreviation, rawFormat }: TimeZoneEntry): TimeZoneOption => ({
  value: name,
  label: `(${abbreviation}) ${rawFormat}`,
})

export const getTimeZoneOptions = () => zones.map(toOption)

/**
 * The menu option for a time zone, by default the browser's. Browsers use many names that the list only has in a group, such as
 * "Asia/Calcutta" and "Australia/Melbourne".
 */
export function getTimeZoneOption(name?: string | null): TimeZoneOption {
  const value = name || browserZone()
  const zone = findTimeZone(value) ?? zones.find(({ group }) => group.includes(value))
  return zone ? toOption(zone) : { value, label: value }
}

/** Changes the time zone but not the time of day: 3 pm in London becomes 3 pm in Tokyo. */
export function shiftTimeToZone({ time, timeZone }: { time: string; timeZone?: string | null }, target?: string | null): string {
  return fromZonedTime(toZonedTime(Date.parse(time), timeZone), target).toISOString()
}

/** Combines the day of `date` (in the user's time zone) with the time of day that `time` has in `zone`. Without a time, returns `date`. */
export function moveTimeToDate(time: Date | null | undefined, date = new Date(), zone?: string | null): string {
  if (!time || Number.isNaN(time.getTime())) return date.toISOString()
  const clock = new Date(toZonedTime(time.getTime(), zone))
  clock.setUTCFullYear(date.getFullYear(), date.getMonth(), date.getDate())
  return fromZonedTime(clock.getTime(), zone).toISOString()
}

/** Combines the day of `date` with the time of day of `time`, both as ISO strings. */
export const joinIsoDateAndTime = (time: string, date: string) => `${date.split('T')[0]}T${time.split('T')[1]}`

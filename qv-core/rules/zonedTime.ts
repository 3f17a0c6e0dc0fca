const formatters = new Map<string, Intl.DateTimeFormat>()

function formatterFor(zone: string) {
  let formatter = formatters.get(zone)
  if (!formatter) {
    const parts = { year: 'numeric', month: 'numeric', day: 'numeric', hour: 'numeric', minute: 'numeric', second: 'numeric' } as const
    const make = (timeZone?: string) => new Intl.DateTimeFormat('en-US', { ...parts, hourCycle: 'h23', timeZone })
    try {
      formatter = make(zone)
    } catch {
      // This browser may not know the stored time zone.
      formatter = make()
    }
    formatters.set(zone, formatter)
  }
  return formatter
}

/** The local time in the zone, in whole seconds, encoded as if it were UTC. Defaults to the viewer's time zone. */
export function toZonedTime(instant: number, zone?: string | null): number {
  const second = Math.floor(instant / 1000) * 1000
  // Creating a formatter is slow, and UTC and the viewer's own zone don't need one.
  if (!zone) return second - new Date(second).getTimezoneOffset() * 60_000
  if (zone === 'UTC') return second
  const parts = formatterFor(zone).formatToParts(second)
  const part = (name: string) => Number(parts.find(({ type }) => type === name)?.value)
  return Date.UTC(part('year'), part('month') - 1, part('day'), part('hour'), part('minute'), part('second'))
}

/** The instant at which the local time in the zone is `clock`. */
export function fromZonedTime(clock: number, zone?: string | null): Date {
  const estimate = clock - (toZonedTime(clock, zone) - clock)
  // If daylight saving time begins or ends around this time, the estimate has another offset than `clock`.
  return new Date(clock - (toZonedTime(estimate, zone) - estimate))
}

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
  const read = (name: string) => Number(parts.find(({ type }) => type === name)?.value)
  return Date.UTC(read('year'), read('month') - 1, read('day'), read('hour'), read('minute'), read('second'))
}

/** The instant at which the local time in the zone is `clock`. */
export function fromZonedTime(clock: number, zone?: string | null): Date {
  const near = clock - (toZonedTime(clock, zone) - clock)
  // The offset may differ between the two, if daylight saving time begins or ends there.
  return new Date(clock - (toZonedTime(near, zone) - near))
}

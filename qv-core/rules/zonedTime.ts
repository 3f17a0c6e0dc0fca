const formatters = new Map<string, Intl.DateTimeFormat>()

function formatterFor(zone: string) {
  let formatter = formatters.get(zone)
  if (!formatter) {
    const parts = { year: 'numeric', month: 'numeric', day: 'numeric', hour: 'numeric', minute: 'numeric', second: 'numeric' } as const
    const make = (timeZone?: string) => new Intl.DateTimeFormat('en-US', { ...parts, hourCycle: 'h23', timeZone })
    try {
      formatter = make(zone)
    } catch {
      // Stored names of zones may be unknown to this browser.
      formatter = make()
    }
    formatters.set(zone, formatter)
  }
  return formatter
}

/** What a clock in the zone shows to the second, as if it were UTC. Without a zone it is the reader's own. */
export function toZonedTime(instant: number, zone?: string | null): number {
  const second = Math.floor(instant / 1000) * 1000
  // Days and the reader's own clock need no formatter, which takes long to make.
  if (!zone) return second - new Date(second).getTimezoneOffset() * 60_000
  if (zone === 'UTC') return second
  const parts = formatterFor(zone).formatToParts(second)
  const read = (name: string) => Number(parts.find(({ type }) => type === name)?.value)
  return Date.UTC(read('year'), read('month') - 1, read('day'), read('hour'), read('minute'), read('second'))
}

/** The instant at which a clock in the zone shows this. */
export function fromZonedTime(clock: number, zone?: string | null): Date {
  const near = clock - (toZonedTime(clock, zone) - clock)
  // Summer time may begin or end between the two.
  return new Date(clock - (toZonedTime(near, zone) - near))
}

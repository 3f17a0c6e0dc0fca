import { formatDate } from 'qv-core/utilities/formatDate'

/** What a clock in the zone shows, as if it were UTC. */
export const clockIn = (instant: number, zone?: string | null) => Date.parse(`${formatDate(instant, 'YYYY-MM-DDTHH:mm:ss', zone)}Z`)

/** The instant at which a clock in the zone shows this. */
export function instantOf(clock: number, zone?: string | null): Date {
  const near = clock - (clockIn(clock, zone) - clock)
  // Summer time may begin or end between the two.
  return new Date(clock - (clockIn(near, zone) - near))
}

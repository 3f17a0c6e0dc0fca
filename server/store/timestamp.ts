/** In ms. If the previous timestamp is further ahead than this, the machine's clock was wrong and has been corrected. */
const MAX_AHEAD = 60_000

let last = 0

/** The current time, at least 1 ms later than the previous result, so that events keep their order. */
export function timestamp(): string {
  const now = Date.now()
  last = last > now + MAX_AHEAD ? now : Math.max(now, last + 1)
  return new Date(last).toISOString()
}

export const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString()

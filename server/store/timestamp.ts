let last = 0

/** The current time, at least 1 ms later than the previous result, so that events keep their order. */
export function timestamp(): string {
  last = Math.max(Date.now(), last + 1)
  return new Date(last).toISOString()
}

export const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString()

let last = 0

/** Now, and always later than the moment before, so that what happened within a millisecond keeps its order. */
export function timestamp(): string {
  last = Math.max(Date.now(), last + 1)
  return new Date(last).toISOString()
}

export const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString()

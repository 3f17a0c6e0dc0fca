import { formatDate } from './formatDate'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/** The time since a date: "5m", "3h", "2d". The long form says "yesterday", and gives the date and time if it is longer ago. */
export function formatTimeAgo(date: string | number | Date, fallback?: string, long = false): string {
  const then = new Date(date)
  const elapsed = Date.now() - then.getTime()
  const days = Math.floor(elapsed / DAY)
  const hours = Math.floor((elapsed % DAY) / HOUR)
  const minutes = Math.round((elapsed % HOUR) / 60_000)

  if (days > 0) {
    if (long) return days === 1 ? 'yesterday' : formatDate(then, 'h:mmA • MMM D, YYYY')
    if (days >= 365) return `${Math.floor(days / 365)}y`
    if (days >= 30) return `${Math.floor(days / 30)}mo`
    return days >= 7 ? `${Math.floor(days / 7)}w` : `${days}d`
  }
  if (hours > 0) return `${hours}h`
  return minutes > 0 ? `${minutes}m` : fallback || 'Just now'
}

import { formatDate } from './formatDate'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/** "16 Nov", and in another year "16 Nov 2024" */
const dayOf = (date: Date) => formatDate(date, date.getFullYear() === new Date().getFullYear() ? 'D MMM' : 'D MMM YYYY')

/** How long ago something was, in a word: "5m", "3h", "2d"; the long form says "yesterday" and names older days. */
export function formatTimeAgo(date: string | number | Date, fallback?: string, long = false): string {
  const then = new Date(date)
  const elapsed = Date.now() - then.getTime()
  const days = Math.floor(elapsed / DAY)
  const hours = Math.floor((elapsed % DAY) / HOUR)
  const minutes = Math.round((elapsed % HOUR) / 60_000)

  if (days > 0) {
    if (long) return days === 1 ? 'yesterday' : dayOf(then)
    if (days >= 365) return `${Math.floor(days / 365)}y`
    if (days >= 30) return `${Math.floor(days / 30)}mo`
    return days >= 7 ? `${Math.floor(days / 7)}w` : `${days}d`
  }
  if (hours > 0) return `${hours}h`
  return minutes > 0 ? `${minutes}m` : fallback || 'Just now'
}

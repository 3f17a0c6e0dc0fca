const HOUR = 3_600_000
const DAY = 24 * HOUR

/** "3:05PM • Dec 1, 2024" */
function longDate(date: Date): string {
  const part = (options: Intl.DateTimeFormatOptions) => date.toLocaleDateString('en-US', options)
  const hours = date.getHours()
  const minutes = String(date.getMinutes()).padStart(2, '0')
  return `${hours % 12 || 12}:${minutes}${hours < 12 ? 'AM' : 'PM'} • ${part({ month: 'short', day: 'numeric', year: 'numeric' })}`
}

/** How long ago something was, in a word: "5m", "3h", "2d". */
export function formatTimeAgo(date: string | number | Date, fallback?: string, long = false): string {
  const then = new Date(date)
  const elapsed = Date.now() - then.getTime()
  const days = Math.floor(elapsed / DAY)
  const hours = Math.floor((elapsed % DAY) / HOUR)
  const minutes = Math.round((elapsed % HOUR) / 60_000)

  if (days > 0) {
    if (long) return days === 1 ? 'yesterday' : longDate(then)
    if (days >= 365) return `${Math.floor(days / 365)}y`
    if (days >= 30) return `${Math.floor(days / 30)}mo`
    return days >= 7 ? `${Math.floor(days / 7)}w` : `${days}d`
  }
  if (hours > 0) return `${hours}h`
  return minutes > 0 ? `${minutes}m` : fallback || 'Just now'
}

const formatters = new Map<string, Intl.DateTimeFormat>()

function formatterFor(timeZone = '') {
  let formatter = formatters.get(timeZone)
  if (!formatter) {
    const parts = {
      weekday: 'long',
      year: 'numeric',
      month: 'long',
      day: 'numeric',
      hour: 'numeric',
      minute: '2-digit',
      second: '2-digit',
    } as const
    const make = (zone?: string) => new Intl.DateTimeFormat('en-US', { ...parts, hourCycle: 'h23', timeZone: zone })
    try {
      formatter = make(timeZone || undefined)
    } catch {
      // Stored names of zones may be unknown to this browser.
      formatter = make()
    }
    formatters.set(timeZone, formatter)
  }
  return formatter
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

export function ordinal(number: number) {
  const ending = number % 100 > 10 && number % 100 < 14 ? 'th' : (['th', 'st', 'nd', 'rd'][number % 10] ?? 'th')
  return `${number}${ending}`
}

const TOKENS = /YYYY|MMMM|MMM|MM|Do|DD|D|dddd|ddd|HH|hh|h|mm|ss|A|a/g

/** A date in English: "ddd MMM Do YYYY" gives "Fri Mar 1st 2024". Without a time zone it is the reader's; without a date, "". */
export function formatDate(date: string | number | Date | null | undefined, pattern: string, timeZone?: string | null): string {
  const instant = new Date(date ?? Number.NaN)
  if (Number.isNaN(instant.getTime())) return ''
  const parts = Object.fromEntries(
    formatterFor(timeZone ?? undefined)
      .formatToParts(instant)
      .map(({ type, value }) => [type, value]),
  )
  const [day, hour, month] = [Number(parts.day), Number(parts.hour), `${parts.month} 1, 2000`]
  const values: Record<string, string> = {
    YYYY: parts.year,
    MMMM: parts.month,
    MMM: parts.month.slice(0, 3),
    MM: twoDigits(new Date(month).getMonth() + 1),
    Do: ordinal(day),
    DD: twoDigits(day),
    D: parts.day,
    dddd: parts.weekday,
    ddd: parts.weekday.slice(0, 3),
    HH: twoDigits(hour),
    hh: twoDigits(hour % 12 || 12),
    h: String(hour % 12 || 12),
    mm: parts.minute,
    ss: parts.second,
    A: hour < 12 ? 'AM' : 'PM',
    a: hour < 12 ? 'am' : 'pm',
  }
  return pattern.replace(TOKENS, (token) => values[token])
}

const formatters = new Map<string, Intl.DateTimeFormat>()

function formatterFor(timeZone: string) {
  let formatter = formatters.get(timeZone)
  if (!formatter) {
    const parts = { year: 'numeric', month: 'numeric', day: 'numeric', hour: 'numeric', minute: 'numeric', second: 'numeric' } as const
    const make = (zone?: string) => new Intl.DateTimeFormat('en-US', { ...parts, hourCycle: 'h23', timeZone: zone })
    try {
      formatter = make(timeZone)
    } catch {
      // Stored names of zones may be unknown to this browser.
      formatter = make()
    }
    formatters.set(timeZone, formatter)
  }
  return formatter
}

/** The instant at which UTC has the date and time that the place has now. */
function clockOf(instant: Date, timeZone?: string | null) {
  // Days and the reader's own clock need no formatter, which takes long to make.
  if (!timeZone) return new Date(instant.getTime() - instant.getTimezoneOffset() * 60_000)
  if (timeZone === 'UTC') return instant
  const parts = formatterFor(timeZone).formatToParts(instant)
  const read = (name: string) => Number(parts.find(({ type }) => type === name)?.value)
  return new Date(Date.UTC(read('year'), read('month') - 1, read('day'), read('hour'), read('minute'), read('second')))
}

const MONTHS = 'January February March April May June July August September October November December'.split(' ')
const DAYS = 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday'.split(' ')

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
  const clock = clockOf(instant, timeZone)
  const [day, hour] = [clock.getUTCDate(), clock.getUTCHours()]
  const [month, weekday] = [MONTHS[clock.getUTCMonth()], DAYS[clock.getUTCDay()]]
  const values: Record<string, string> = {
    YYYY: String(clock.getUTCFullYear()),
    MMMM: month,
    MMM: month.slice(0, 3),
    MM: twoDigits(clock.getUTCMonth() + 1),
    Do: ordinal(day),
    DD: twoDigits(day),
    D: String(day),
    dddd: weekday,
    ddd: weekday.slice(0, 3),
    HH: twoDigits(hour),
    hh: twoDigits(hour % 12 || 12),
    h: String(hour % 12 || 12),
    mm: twoDigits(clock.getUTCMinutes()),
    ss: twoDigits(clock.getUTCSeconds()),
    A: hour < 12 ? 'AM' : 'PM',
    a: hour < 12 ? 'am' : 'pm',
  }
  return pattern.replace(TOKENS, (token) => values[token])
}

import { toZonedTime } from 'qv-core/rules/zonedTime'

const MONTHS = 'January February March April May June July August September October November December'.split(' ')
const DAYS = 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday'.split(' ')

const twoDigits = (number: number) => String(number).padStart(2, '0')

export function ordinal(number: number) {
  const ending = number % 100 > 10 && number % 100 < 14 ? 'th' : (['th', 'st', 'nd', 'rd'][number % 10] ?? 'th')
  return `${number}${ending}`
}

const TOKENS = /YYYY|YY|MMMM|MMM|MM|Do|DD|D|dddd|ddd|HH|hh|h|mm|ss|A|a/g

/**
 * Formats a date in English: "ddd MMM Do YYYY" gives "Fri Mar 1st 2024". Uses the viewer's time zone by default. Returns "" for an invalid
 * date.
 */
export function formatDate(date: string | number | Date | null | undefined, pattern: string, timeZone?: string | null): string {
  const instant = new Date(date ?? Number.NaN)
  if (Number.isNaN(instant.getTime())) return ''
  const local = new Date(toZonedTime(instant.getTime(), timeZone))
  const [day, hour] = [local.getUTCDate(), local.getUTCHours()]
  const [month, weekday] = [MONTHS[local.getUTCMonth()], DAYS[local.getUTCDay()]]
  const values: Record<string, string> = {
    YYYY: String(local.getUTCFullYear()).padStart(4, '0'),
    YY: twoDigits(local.getUTCFullYear() % 100),
    MMMM: month,
    MMM: month.slice(0, 3),
    MM: twoDigits(local.getUTCMonth() + 1),
    Do: ordinal(day),
    DD: twoDigits(day),
    D: String(day),
    dddd: weekday,
    ddd: weekday.slice(0, 3),
    HH: twoDigits(hour),
    hh: twoDigits(hour % 12 || 12),
    h: String(hour % 12 || 12),
    mm: twoDigits(local.getUTCMinutes()),
    ss: twoDigits(local.getUTCSeconds()),
    A: hour < 12 ? 'AM' : 'PM',
    a: hour < 12 ? 'am' : 'pm',
  }
  return pattern.replace(TOKENS, (token) => values[token])
}

const UNITS = [
  [1e3, 'K'],
  [1e6, 'M'],
  [1e9, 'B'],
] as const

/** 1499 as "1K", 2000000 as "2M". */
export function abbreviateNumber(number: number): string {
  if (number < 1e3) return String(number)
  if (number >= 1e12) return 'A lot'
  const [size, letter] = UNITS.findLast(([unit]) => number >= unit)!
  return `${Math.round(number / size)}${letter}`
}

/** Arabic and Persian keyboards type digits, decimal points and commas of their own. Changes "٢٥٫٥٠" and "۲۵/۵۰" to "25.50". */
export const toLatinDigits = (text: string): string =>
  // The last four bits of their character codes are the digit.
  text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15)).replace(/[٫،/]/g, '.')

/** Rounds to a multiple, towards zero or away from it. */
export function roundToMultiple(number: number, multiple: number | undefined, awayFromZero = false): number {
  if (!multiple) return 0
  const remainder = number % multiple
  return number - remainder + (awayFromZero && remainder ? Math.sign(number) * Math.abs(multiple) : 0)
}

/** 12345 as "12,345", 150000 as "150k", 2000000 as "2m". */
export function formatCount(number: number | null | undefined): string {
  if (!number) return '0'
  if (number > 999_999) return `${number / 1e6}m`
  if (number > 99_999) return `${number / 1e3}k`
  return String(number).replace(/^-?\d+/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))
}

/** 0.123 as "+12%". */
export function formatPercentChange(ratio: number | null | undefined): string {
  if (!ratio) return 'No change'
  const percent = Math.round(ratio * 100)
  return `${percent > 0 ? '+' : ''}${formatCount(percent)}%`
}

export function percentChange(oldValue: number | null | undefined, newValue: number | null | undefined): number | null {
  if (!newValue) return null
  return oldValue ? (newValue - oldValue) / oldValue : newValue
}

export function statsChangeClass(change: number | null | undefined): string {
  if (!change) return 'stats-no-change'
  return change < 0 ? 'stats-down' : 'stats-up'
}

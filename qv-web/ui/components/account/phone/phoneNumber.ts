import { getCallingCodes } from './callingCodes'

// A phone number is kept in its international form, "+" and digits. People write it as they do at home.

/** Where the zero at the beginning belongs to the number. */
const KEEPS_ZERO = ['IT', 'SM', 'VA', 'CI', 'GA', 'CG', 'BJ']

const isInternational = (text: string) => /^\s*(\+|00)/.test(text)

/** Leaves out the digit that is only dialled inside the country. */
function withoutTrunk(digits: string, country: string): string {
  const code = getCallingCodes().get(country)
  if (code?.startsWith('1')) return digits.length === 11 ? digits.replace(/^1/, '') : digits
  if (code === '7') return digits.length === 11 ? digits.replace(/^8/, '') : digits
  return KEEPS_ZERO.includes(country) ? digits : digits.replace(/^0/, '')
}

/** The number as it is kept, however it was typed. Without digits it is empty. */
export function toInternational(typed: string, country: string): string {
  const digits = typed.replace(/\D/g, '')
  if (!digits) return ''
  if (isInternational(typed)) return `+${digits.replace(/^00/, '')}`
  return `+${getCallingCodes().get(country) ?? ''}${withoutTrunk(digits, country)}`
}

/** The country of a number that begins with its code. */
export function countryOf(typed: string): string | undefined {
  if (!isInternational(typed)) return undefined
  const digits = typed.replace(/\D/g, '').replace(/^00/, '')
  const [found] = [...getCallingCodes()]
    .filter(([, code]) => digits.startsWith(code))
    .sort(([, one], [, other]) => other.length - one.length)
  return found?.[0]
}

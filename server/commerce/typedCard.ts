import { CardBrand } from 'qv-core/rules/money'
import { ensure } from '../errors'

/** A valid card number whose payments are always declined. */
const DECLINED = '4000000000000002'

const BRANDS: [RegExp, string][] = [
  [/^3[47]/, CardBrand.AMERICAN_EXPRESS],
  [/^(6011|64[4-9]|65)/, CardBrand.DISCOVER],
  [/^(5[1-5]|2[2-7])/, CardBrand.MASTERCARD],
  [/^(30[0-5]|3[689])/, CardBrand.DINERS_CLUB],
  [/^35/, CardBrand.JCB],
  [/^62/, CardBrand.UNION_PAY],
  [/^4/, CardBrand.VISA],
]

/** The Luhn checksum. */
function isCardNumber(digits: string): boolean {
  const sum = [...digits].reverse().reduce((total, digit, index) => {
    const value = Number(digit) * (index % 2 === 0 ? 1 : 2)
    return total + (value > 9 ? value - 9 : value)
  }, 0)
  return /^\d{13,19}$/.test(digits) && sum % 10 === 0
}

/** The details of a typed card that may be stored. Its full number and security code may not. */
export function readTypedCard({ number, exp_month, exp_year, cvc }: Record<string, unknown>, now = new Date()) {
  const digits = String(number ?? '').replace(/[\s-]/g, '')
  const [month, year] = [Number(exp_month), Number(exp_year)]
  const brand = BRANDS.find(([start]) => start.test(digits))?.[1]
  ensure(brand && isCardNumber(digits), 'Your card number is invalid.')
  ensure(Number.isInteger(month) && month >= 1 && month <= 12 && Number.isInteger(year), "Your card's expiration date is invalid.")
  const fullYear = year < 100 ? 2000 + year : year
  ensure(new Date(fullYear, month) > now, 'Your card has expired.')
  ensure(/^\d{3,4}$/.test(String(cvc ?? '')), "Your card's security code is invalid.")
  return { brand, exp_month: month, exp_year: fullYear, last4: digits.slice(-4), isDeclined: digits === DECLINED }
}

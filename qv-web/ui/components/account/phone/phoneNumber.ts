import { AsYouType, type CountryCode, getCountries, getCountryCallingCode } from 'libphonenumber-js/min'

// The rules of all countries weigh more than a page that asks for a number: PhoneInput loads them when that is there.

/** With what is dialled before its numbers. */
export interface Country {
  code: CountryCode
  dialCode: string
}

export const allCountries = (): Country[] => getCountries().map((code) => ({ code, dialCode: getCountryCallingCode(code) }))

interface TypedPhone {
  /** The international form, "+" and digits, in which numbers are kept; empty while there are no digits. */
  phone: string
  /** The country that the number names, else the chosen one. */
  country: CountryCode
  /** What was typed, without a country's code. */
  national: string
}

/** People write their number as they do at home, in the country that is chosen beside it. */
export function parsePhone(typed: string, chosen: CountryCode): TypedPhone {
  const reader = new AsYouType(chosen)
  // Most of the world dials 00 before the code of a country, wherever the form believes them to be.
  reader.input(typed.replace(/^\s*00/, '+'))
  return {
    phone: reader.getNumberValue() ?? '',
    country: reader.getCountry() ?? chosen,
    national: reader.isInternational() ? (reader.getNumber()?.nationalNumber ?? '') : typed,
  }
}

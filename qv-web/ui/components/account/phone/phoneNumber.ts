import { AsYouType, type CountryCode, getCountries, getCountryCallingCode } from 'libphonenumber-js/min'

// The numbering rules of all countries are large, so PhoneInput loads this module on demand.

/** A country and its calling code. */
export interface Country {
  code: CountryCode
  dialCode: string
}

export const allCountries = (): Country[] => getCountries().map((code) => ({ code, dialCode: getCountryCallingCode(code) }))

interface TypedPhone {
  /** In international form, "+" and digits, as it is stored; empty when there are no digits. */
  phone: string
  /** The country of the typed calling code, or the chosen country if there is none. */
  country: CountryCode
  /** The number without a calling code. */
  national: string
}

/** Parses a number that may be written in the national format of the chosen country. */
export function parsePhone(typed: string, chosenCountry: CountryCode): TypedPhone {
  const reader = new AsYouType(chosenCountry)
  // "00" is the international prefix in most countries, so it is accepted whichever country is chosen. Copied numbers may have "(" before it.
  reader.input(typed.replace(/^[^\d+]*(?:\+|00)/, '+'))
  return {
    phone: reader.getNumberValue() ?? '',
    country: reader.getCountry() ?? chosenCountry,
    national: reader.isInternational() ? (reader.getNumber()?.nationalNumber ?? '') : typed,
  }
}

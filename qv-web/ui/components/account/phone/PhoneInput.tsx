import { type CountryCode, getCountries, getCountryCallingCode } from 'libphonenumber-js/min'
import { useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import { Field } from '../../../dsc/input/Field'
import './PhoneInput.css'
import { readPhone } from './phoneNumber'

const FIRST: CountryCode[] = ['US', 'CA', 'AU']

/** The countries by their names in the language of the interface. */
function useCountries() {
  const { language } = useTranslation().i18n
  return useMemo(() => {
    const names = new Intl.DisplayNames([language, 'en'], { type: 'region' })
    return getCountries()
      .map((code) => ({ code, name: names.of(code) ?? code }))
      .sort((one, other) => one.name.localeCompare(other.name, language))
  }, [language])
}

interface PhoneInputProps {
  /** In international form. */
  value: string
  onChange(phone: string): void
  label: string
}

export default function PhoneInput({ value, onChange, label }: PhoneInputProps) {
  const { t } = useTranslation()
  const countries = useCountries()
  const [country, setCountry] = useState(() => readPhone(value, 'US').country)
  const [typed, setTyped] = useState(value)

  function change(text: string, chosen: CountryCode) {
    const read = readPhone(text, chosen)
    setTyped(text)
    setCountry(read.country)
    onChange(read.phone)
  }

  const option = ({ code, name }: (typeof countries)[number]) => (
    <option key={code} value={code}>
      {name} +{getCountryCallingCode(code)}
    </option>
  )
  return (
    <Field label={label}>
      {({ id }) => (
        <div className="phone-input text-field">
          <span className="phone-input-country">
            <span aria-hidden="true">
              {country} +{getCountryCallingCode(country)}
            </span>
            <ChevronDownIcon size={16} />
            <select
              aria-label={t('common:imports.qvWeb.ui.pages.signup.stepOne.phone_country', 'Country of the phone number')}
              value={country}
              // A number that names another country gives way to the choice.
              onChange={({ target }) => change(readPhone(typed, country).national, target.value as CountryCode)}
            >
              {FIRST.map((code) => option(countries.find((entry) => entry.code === code)!))}
              <hr />
              {countries.filter(({ code }) => !FIRST.includes(code)).map(option)}
            </select>
          </span>
          <input
            id={id}
            type="tel"
            name="phone"
            autoComplete="tel"
            required
            maxLength={40}
            value={typed}
            onChange={({ target }) => change(target.value, country)}
          />
        </div>
      )}
    </Field>
  )
}

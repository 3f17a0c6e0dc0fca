import { type ChangeEvent, useId, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import '../../../dsc/input/field.css'
import { getCallingCodes } from './callingCodes'
import './PhoneInput.css'
import { countryOf, toInternational } from './phoneNumber'

const FIRST = ['US', 'CA', 'AU']

/** The countries by their names in the language of the interface. */
function useCountries() {
  const { language } = useTranslation().i18n
  return useMemo(() => {
    const names = new Intl.DisplayNames([language, 'en'], { type: 'region' })
    return [...getCallingCodes().keys()]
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

export function PhoneInput({ value, onChange, label }: PhoneInputProps) {
  const { t } = useTranslation()
  const countries = useCountries()
  const id = useId()
  const [country, setCountry] = useState(countryOf(value) ?? 'US')
  const [typed, setTyped] = useState(value)

  function change(text: string, chosen: string) {
    setTyped(text)
    setCountry(countryOf(text) ?? chosen)
    onChange(toInternational(text, chosen))
  }

  /** A number that names another country gives way to the choice. */
  function chooseCountry({ target }: ChangeEvent<HTMLSelectElement>) {
    const code = getCallingCodes().get(country) ?? ''
    change(countryOf(typed) ? typed.replace(/\D/g, '').replace(/^00/, '').slice(code.length) : typed, target.value)
  }

  const option = ({ code, name }: (typeof countries)[number]) => (
    <option key={code} value={code}>
      {name} +{getCallingCodes().get(code)}
    </option>
  )
  return (
    <div>
      <label className="field-label" htmlFor={id}>
        {label}
      </label>
      <div className="phone-input text-field">
        <span className="phone-input-country">
          <span aria-hidden="true">
            {country} +{getCallingCodes().get(country)}
          </span>
          <ChevronDownIcon size={16} />
          <select
            aria-label={t('common:imports.qvWeb.ui.pages.signup.stepOne.phone_country', 'Country of the phone number')}
            value={country}
            onChange={chooseCountry}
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
    </div>
  )
}

import type { CountryCode } from 'libphonenumber-js/min'
import { logger } from 'qv-core/services/logger'
import { whenIdle } from 'qv-core/utilities/timers'
import { useEffect, useLayoutEffect, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../../dsc/icons'
import { Field } from '../../../dsc/input/Field'
import './PhoneInput.css'
import type { Country } from './phoneNumber'

type PhoneRules = typeof import('./phoneNumber')

const log = logger('PhoneInput')

const FALLBACK_COUNTRIES: Country[] = [
  { code: 'US', dialCode: '1' },
  { code: 'CA', dialCode: '1' },
  { code: 'AU', dialCode: '61' },
]

/** A rough international form of the number, used until the phone rules have loaded. */
function guessPhone(typed: string, { dialCode }: Country) {
  const digits = typed.replace(/\D/g, '')
  return digits && `+${typed.trim().startsWith('+') ? '' : dialCode}${digits}`
}

/** Countries with names in the interface's language. Only the fallback countries are listed until the phone rules have loaded. */
function useCountries(rules: PhoneRules | undefined) {
  // Our language code for Chinese ends in a space, which Intl doesn't accept.
  const language = useTranslation().i18n.language.trim()
  return useMemo(() => {
    const names = new Intl.DisplayNames([language, 'en'], { type: 'region' })
    const withName = (country: Country) => ({ ...country, name: names.of(country.code) ?? country.code })
    const others = rules?.allCountries().filter(({ code }) => !FALLBACK_COUNTRIES.some((first) => first.code === code)) ?? []
    return [...FALLBACK_COUNTRIES.map(withName), ...others.map(withName).sort((one, other) => one.name.localeCompare(other.name, language))]
  }, [language, rules])
}

interface PhoneInputProps {
  /** In international form. */
  value: string
  onChange(phone: string): void
  label: string
  error?: string
  isOptional?: boolean
}

export default function PhoneInput({ value, onChange, label, error, isOptional }: PhoneInputProps) {
  const { t } = useTranslation()
  const [rules, setRules] = useState<PhoneRules>()
  const countries = useCountries(rules)
  const [chosenCountry, setChosenCountry] = useState<CountryCode>('US')
  const [typed, setTyped] = useState(value)
  const country = countries.find(({ code }) => code === chosenCountry)!

  function change(text: string, code: CountryCode) {
    const parsed = rules?.parsePhone(text, code)
    const phone = parsed?.phone ?? guessPhone(text, countries.find((each) => each.code === code)!)
    setTyped(text)
    setChosenCountry(parsed?.country ?? code)
    if (phone !== value) onChange(phone)
  }
  useEffect(
    () => whenIdle(() => import('./phoneNumber').then(setRules, (error) => log.error('Loading the phone number rules failed', error))),
    [],
  )
  // `useEffect` could run after the next key press, and would undo it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: parses the existing text again once the phone rules have loaded
  useLayoutEffect(() => {
    if (!rules || !typed) return
    const { national, country } = rules.parsePhone(typed, chosenCountry)
    change(national || typed, country)
  }, [rules])

  const option = ({ code, name, dialCode }: (typeof countries)[number]) => (
    <option key={code} value={code}>
      {name} +{dialCode}
    </option>
  )
  return (
    <Field label={label} error={error}>
      {(control) => (
        <div className="phone-input text-field">
          <span className="phone-input-country">
            <span aria-hidden="true">
              {chosenCountry} +{country.dialCode}
            </span>
            <ChevronDownIcon size={16} />
            <select
              aria-label={t('common:imports.qvWeb.ui.pages.signup.stepOne.phone_country', 'Country of the phone number')}
              value={chosenCountry}
              // Choosing a country removes a calling code that was typed.
              onChange={({ target }) => change(rules?.parsePhone(typed, chosenCountry).national ?? typed, target.value as CountryCode)}
            >
              {countries.slice(0, FALLBACK_COUNTRIES.length).map(option)}
              <hr />
              {countries.slice(FALLBACK_COUNTRIES.length).map(option)}
            </select>
          </span>
          <input
            {...control}
            type="tel"
            name="phone"
            autoComplete="tel"
            required={!isOptional}
            maxLength={40}
            value={typed}
            onChange={({ target }) => change(target.value, chosenCountry)}
          />
        </div>
      )}
    </Field>
  )
}

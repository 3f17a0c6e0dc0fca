import type { ChangeEventHandler } from 'react'
import { useTranslation } from 'react-i18next'
import { COUNTRY_NAMES } from './countryNames'
import './countries.css'

export { COUNTRY_NAMES }

/** Where people may sign up without giving their name. */
export const ANONYMOUS_SIGNUP_COUNTRIES = (
  'AF DZ AO AZ BH BD BT BN BF BI CM CF TD CN CO KM CU DJ CD EG ER ET GM GN HN IN ID IR IQ CI JO KZ KE KW KG LA LY MY MV ML MR MX MA MZ ' +
  'MM NP NI NE NG KP OM PK PS QA RU RW SA SV SO SS LK SD SY TJ TZ TG TN TR TM UG AE UZ VN YE'
).split(' ')

const FLAGS = 'https://flagsapi.com'

interface CountryFlagProps {
  countryCode?: string | null
  size?: number
  position?: 'left' | 'right'
  /** Replaces the class that places the flag in its field. */
  customClass?: string
}

export function CountryFlag({ countryCode, size = 32, position = 'right', customClass }: CountryFlagProps) {
  if (!countryCode || countryCode === '-none-') return null
  const placed = position === 'left' ? 'country-flag-image country-flag-left' : 'country-flag-image'
  const image = `url("${FLAGS}/${encodeURIComponent(countryCode)}/flat/${size}.png")`
  return <div className={customClass || placed} style={{ backgroundImage: image }} />
}

interface CountrySelectProps {
  value?: string
  handleChange: ChangeEventHandler<HTMLSelectElement>
  id?: string
  name?: string
  className?: string
}

export function CountrySelect({ value, handleChange, ...attributes }: CountrySelectProps) {
  const { t } = useTranslation()
  return (
    <select {...attributes} value={value} onChange={handleChange}>
      {Object.entries(COUNTRY_NAMES).map(([code, name]) => (
        <option key={code} value={code}>
          {t(`common:countries.names.${code}`, name)}
        </option>
      ))}
    </select>
  )
}

import type { ChangeEventHandler, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Field, type FieldFrame } from '../../dsc/input/Field'
import { COUNTRY_NAMES } from './countryNames'
import './countries.css'

export { COUNTRY_NAMES }

/** Countries in which people may sign up without giving their name. */
export const ANONYMOUS_SIGNUP_COUNTRIES = (
  'AF DZ AO AZ BH BD BT BN BF BI CM CF TD CN CO KM CU DJ CD EG ER ET GM GN HN IN ID IR IQ CI JO KZ KE KW KG LA LY MY MV ML MR MX MA MZ ' +
  'MM NP NI NE NG KP OM PK PS QA RU RW SA SV SO SS LK SD SY TJ TZ TG TN TR TM UG AE UZ VN YE'
).split(' ')

/** The country's flag emoji as a CSS image. Where the system has no flags, as on Windows, it shows letters, also on dark covers. */
function flagOf(countryCode: string) {
  // The letters as regional indicator symbols: "F" and "R" become the flag of France.
  const emoji = String.fromCodePoint(...Array.from(countryCode.toUpperCase(), (letter) => 0x1f1a5 + letter.charCodeAt(0)))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><text x="16" y="26" font-size="27" text-anchor="middle" fill="gray">${emoji}</text></svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(svg)}")`
}

interface CountryFlagProps {
  countryCode?: string | null
  position?: 'left' | 'right'
  /** Replaces the class that positions the flag in its field. */
  customClass?: string
}

export function CountryFlag({ countryCode, position = 'right', customClass }: CountryFlagProps) {
  if (!/^[a-z]{2}$/i.test(countryCode ?? '')) return null
  const positionClass = position === 'left' ? 'country-flag-image country-flag-left' : 'country-flag-image'
  return <div className={customClass || positionClass} style={{ backgroundImage: flagOf(countryCode!) }} />
}

export const CountryLine = ({ countryCode, children }: { countryCode?: string | null; children?: ReactNode }) => (
  <div className="country-line">
    <CountryFlag countryCode={countryCode} customClass="country-line-flag" />
    {children}
  </div>
)

interface CountrySelectProps extends FieldFrame {
  value?: string
  handleChange: ChangeEventHandler<HTMLSelectElement>
  name?: string
  className?: string
  'aria-label'?: string
}

export function CountrySelect({ value, handleChange, name, className = '', 'aria-label': ariaLabel, ...field }: CountrySelectProps) {
  const { t } = useTranslation()
  return (
    <Field {...field}>
      {(control) => (
        <div className="country-select">
          <CountryFlag countryCode={value} position="left" />
          <select
            {...control}
            name={name}
            aria-label={ariaLabel}
            className={`text-field ${className}`.trimEnd()}
            value={value}
            onChange={handleChange}
          >
            {Object.entries(COUNTRY_NAMES).map(([code, english]) => (
              <option key={code} value={code}>
                {t(`common:countries.names.${code}`, english)}
              </option>
            ))}
          </select>
        </div>
      )}
    </Field>
  )
}

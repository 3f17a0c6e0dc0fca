import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useTranslation } from 'react-i18next'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { CountrySelect } from '../../generic/countries'

export const isCountry = (code: string) => /^[A-Z]{2}$/.test(code)
export const isEmail = (address: string) => EMAIL_REGEX.test(address.toLowerCase())

export interface MerchantFieldProps {
  value: string
  onChange(value: string): void
  /** The user tried to continue with an invalid value. */
  showsError: boolean
}

export function MerchantCountry({ value, onChange, showsError }: MerchantFieldProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  return (
    <CountrySelect
      id="country"
      name="country"
      label={t('what_country_is_org_in', 'What country is your organization in?')}
      error={showsError && t('country_required', 'Country is required!')}
      value={value}
      handleChange={({ target }) => onChange(target.value)}
    />
  )
}

export function MerchantEmail({ value, onChange, showsError }: MerchantFieldProps) {
  const { t } = useTranslation()
  return (
    <FilledTextField
      type="email"
      label={t('common:email', 'Email')}
      placeholder={t('common:imports.qvWeb.ui.components.stripe.stripe_account_email', 'Stripe Account Email')}
      required
      maxLength={100}
      value={value}
      onChange={onChange}
      error={showsError && t('common:imports.qvWeb.ui.pages.signup.signupContainer.error.email', 'Please enter your email address.')}
    />
  )
}

import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { withQuery } from 'qv-core/config/urls'
import { ValidateUserEmail } from 'qv-core/graphql/user/generated/queries'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useModal } from '../../../dsc/overlay/useModal'
import PhoneInput from '../../account/phone/PhoneInput'
import { useAvailabilityCheck } from '../../account/useAvailabilityCheck'
import { type Customer, type CustomerErrors, customerFrom } from './customer'

interface CustomerDetailsFormProps {
  customer: Customer
  onChange(customer: Customer): void
  errors: CustomerErrors
  /** The field whose value belongs to an existing account. The owner of that account can log in instead. */
  takenField?: keyof Customer
  /** Returns to this purchase after a login. */
  returnTo: string
}

/** The buyer's name, email address and phone number, prefilled from their account. */
export function CustomerDetailsForm({ customer, onChange, errors, takenField, returnTo }: CustomerDetailsFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { t: signup } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  const { currentUser } = useCurrentUser()
  const client = useApolloClient()
  const account = customerFrom(currentUser)
  const [emailMessage, setEmailMessage] = useState<string>()
  const emailTaken = signup('email_already_exists', 'Email already exists.')
  const phoneLabel = signup('enter_sms', 'Phone number')
  const emailCheck = useAvailabilityCheck({
    findError: (text) =>
      EMAIL_REGEX.test(text.toLowerCase()) ? undefined : signup('invalid_email', "This isn't a complete email address yet."),
    async isAvailable(email) {
      const { data } = await client.query({ query: ValidateUserEmail, variables: { email }, fetchPolicy: 'network-only' })
      return data?.validateUserEmail
    },
    report: setEmailMessage,
    texts: {
      checking: signup('checking_email', 'Checking this address…'),
      taken: emailTaken,
    },
  })

  const emailError = errors.email ?? emailMessage
  return (
    <fieldset className="shop-customer">
      <legend>{t('customer_details', 'Customer Details')}</legend>
      <FilledTextField
        label={t('name', 'Name')}
        required
        disabled={account.name !== ''}
        value={customer.name}
        error={Boolean(errors.name)}
        helperText={errors.name}
        onChange={(name) => onChange({ ...customer, name })}
      />
      <FilledTextField
        type="email"
        label={t('email', 'Email')}
        required
        disabled={account.email !== ''}
        value={customer.email}
        error={Boolean(emailError) && !emailCheck.isChecking}
        helperText={emailError}
        onChange={(email) => {
          onChange({ ...customer, email })
          emailCheck.check(email)
        }}
      />
      {!currentUser && (takenField === 'email' || emailError === emailTaken) && <LoginLink mode="email" returnTo={returnTo} />}
      {account.phoneNumber ? (
        <FilledTextField label={phoneLabel} disabled value={customer.phoneNumber} />
      ) : (
        <PhoneInput
          label={`${phoneLabel} *`}
          error={errors.phoneNumber}
          value={customer.phoneNumber}
          onChange={(phoneNumber) => onChange({ ...customer, phoneNumber })}
        />
      )}
      {!currentUser && takenField === 'phoneNumber' && <LoginLink mode="phone" returnTo={returnTo} />}
    </fieldset>
  )
}

function LoginLink({ mode, returnTo }: { mode: 'email' | 'phone'; returnTo: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const navigate = useNavigate()
  return (
    <Button
      variant="quiet"
      size="small"
      onClick={() => {
        closeAllModals()
        navigate(withQuery('/login', { mode, returnTo }))
      }}
    >
      {t('login_to_continue', 'Login to Continue')}
    </Button>
  )
}

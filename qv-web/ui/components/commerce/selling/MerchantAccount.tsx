import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { isMerchantReady } from '../../event/sellsTickets'
import { MerchantAccountSetup } from './MerchantAccountSetup'
import { isCountry, isEmail, MerchantCountry, MerchantEmail } from './merchantFields'
import { type MerchantAccountProps, useMerchantPages } from './useMerchantPages'

/** The account that receives a group's payments. */
export const MerchantAccount = (props: MerchantAccountProps) =>
  props.group.paymentSettings?.stripeAccount ? <MerchantAccountSettings {...props} /> : <MerchantAccountSetup {...props} />

function MerchantAccountSettings(props: MerchantAccountProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const account = props.group.paymentSettings?.stripeAccount
  const isReady = isMerchantReady(props.group)
  const [email, setEmail] = useState(account?.email ?? '')
  const [country, setCountry] = useState(account?.country ?? 'US')
  const [showsErrors, setShowsErrors] = useState(false)
  const { setUp, isSettingUp, openDashboard, isOpening } = useMerchantPages(props)

  function submit(event: FormEvent) {
    event.preventDefault()
    setShowsErrors(true)
    if (isEmail(email) && isCountry(country)) setUp({ email, country })
  }
  const redirecting = t('redirecting', 'Redirecting...')
  const mainLabel = isReady ? t('update_account', 'Update Stripe Account') : t('continue', 'Continue')
  return (
    <form noValidate className="merchant-account" onSubmit={submit}>
      <img src="/images/cards/stripe.svg" alt="stripe branding" width={68} height={28} />
      {!isReady && (
        <p>{t('incomplete', 'Note: Your merchant account is incomplete. Click continue to finish setting up your account with stripe.')}</p>
      )}
      <MerchantEmail value={email} onChange={setEmail} showsError={showsErrors && !isEmail(email)} />
      <MerchantCountry value={country} onChange={setCountry} showsError={showsErrors && !isCountry(country)} />
      <footer>
        {isReady && (
          <Button variant="secondary" loading={isOpening} onClick={openDashboard}>
            {isOpening ? redirecting : t('view_dashboard', 'View Stripe Dashboard')}
          </Button>
        )}
        <Button type="submit" loading={isSettingUp}>
          {isSettingUp ? redirecting : mainLabel}
        </Button>
      </footer>
    </form>
  )
}

import {
  useCreateStripeConnectedAccountMutation,
  useGenerateConnectedAccountLoginLinkMutation,
} from 'qv-core/graphql/user/generated/mutations'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { leavePage } from 'qv-core/utilities/useQuestionBeforeUnload'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { isMerchantReady } from '../../event/sellsTickets'
import { CountrySelect } from '../../generic/countries'
import { useChange } from '../../generic/useChange'
import type { SellingGroup } from './sellingGroup'

interface MerchantAccountProps {
  group: SellingGroup
  /** What was added to them would be gone with the page. */
  saveProducts(): Promise<unknown>
}

/** Where a group's money arrives. The payment service asks for the rest on its own pages. */
export function MerchantAccount({ group, saveProducts }: MerchantAccountProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const account = group.paymentSettings?.stripeAccount
  const isReady = isMerchantReady(group)
  const [email, setEmail] = useState(account?.email ?? '')
  const [country, setCountry] = useState(account?.country ?? 'US')
  const [faults, setFaults] = useState<{ email?: string; country?: string }>({})
  const [createAccount] = useCreateStripeConnectedAccountMutation()
  const [createLoginLink] = useGenerateConnectedAccountLoginLinkMutation()

  async function leaveFor(url: string | null | undefined) {
    if (!url) return
    await saveProducts()
    leavePage(() => window.location.assign(url))
  }
  const [goOn, onboarding] = useChange(async () => {
    const found = {
      email: EMAIL_REGEX.test(email.toLowerCase()) ? undefined : t('invalid_email', 'Please enter a valid email address.'),
      country: /^[A-Z]{2}$/.test(country) ? undefined : t('country_required', 'Country is required!'),
    }
    setFaults(found)
    if (found.email || found.country) return
    const { data } = await createAccount({ variables: { input: { groupId: group._id, email, country }, host: window.location.host } })
    await leaveFor(data?.onboardGroupConnectedAccount?.url)
  })
  const [openDashboard, opening] = useChange(async () => {
    const { data } = await createLoginLink({ variables: { groupId: group._id } })
    await leaveFor(data?.generateConnectedAccountLoginLink?.url)
  })

  const redirecting = t('redirecting', 'Redirecting...')
  const mainLabel = isReady ? t('update_account', 'Update Stripe Account') : t('continue', 'Continue')
  return (
    <form
      noValidate
      className="merchant-account"
      onSubmit={(event) => {
        event.preventDefault()
        goOn()
      }}
    >
      {!account && <p>{t('merchant_account_needed', 'Before you can accept payments, you need a merchant account setup.')}</p>}
      {account && !isReady && (
        <p>{t('incomplete', 'Note: Your merchant account is incomplete. Click continue to finish setting up your account with stripe.')}</p>
      )}
      <CountrySelect
        id="country"
        name="country"
        label={t('what_country_is_org_in', 'What country is your organization in?')}
        error={faults.country}
        value={country}
        handleChange={({ target }) => setCountry(target.value)}
      />
      <FilledTextField
        type="email"
        label={t('stripe_account_email', 'Stripe Account Email')}
        required
        value={email}
        onChange={(text) => setEmail(text.slice(0, 100))}
        error={Boolean(faults.email)}
        helperText={faults.email ?? t('fiduciary', 'It should belong to a fiduciary of your organization.')}
      />
      <footer>
        {isReady && (
          <Button variant="secondary" loading={opening.isRunning} onClick={openDashboard}>
            {opening.isRunning ? redirecting : t('view_dashboard', 'View Stripe Dashboard')}
          </Button>
        )}
        <Button type="submit" loading={onboarding.isRunning}>
          {onboarding.isRunning ? redirecting : mainLabel}
        </Button>
      </footer>
    </form>
  )
}

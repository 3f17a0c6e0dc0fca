import { type FormEvent, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { Button } from '../../../dsc/button/Button'
import { StepProgress } from '../../../dsc/feedback/StepProgress'
import { focusNonInteractive } from '../../../dsc/overlay/focusNonInteractive'
import { isEventGroup } from '../../group/group'
import { isCountry, isEmail, MerchantCountry, MerchantEmail, type MerchantFieldProps } from './merchantFields'
import type { SellingGroup } from './sellingGroup'
import { STRIPE_LOGO_ANIMATION } from './stripeLogo'
import { type MerchantAccountProps, useMerchantPages } from './useMerchantPages'

interface Step {
  content: ReactNode
  /** Keeps the user on this step. */
  isInvalid?: boolean
  button: string
}

/** Guides a group through the setup of its merchant account. */
export function MerchantAccountSetup(props: MerchantAccountProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const [stepNumber, setStepNumber] = useState(0)
  const [showsErrors, setShowsErrors] = useState(false)
  const [country, setCountry] = useState('US')
  const [email, setEmail] = useState('')
  const { setUp, isSettingUp } = useMerchantPages(props)

  const introduction: Step = { content: <MerchantSetupIntro group={props.group} />, button: t('get_started', 'Get Started') }
  const steps: Step[] = [
    {
      content: <MerchantCountry value={country} onChange={setCountry} showsError={showsErrors && !isCountry(country)} />,
      isInvalid: !isCountry(country),
      button: t('next', 'Next'),
    },
    {
      content: <MerchantEmailStep value={email} onChange={setEmail} showsError={showsErrors && !isEmail(email)} />,
      isInvalid: !isEmail(email),
      button: t('next', 'Next'),
    },
    { content: <ConnectedAccountLastStep />, button: isSettingUp ? t('redirecting', 'Redirecting...') : t('continue', 'Continue') },
  ]
  const { content, isInvalid = false, button } = steps[stepNumber - 1] ?? introduction

  function goTo(next: number) {
    setStepNumber(next)
    setShowsErrors(false)
  }
  function submit(event: FormEvent) {
    event.preventDefault()
    if (isInvalid) setShowsErrors(true)
    else if (stepNumber < steps.length) goTo(stepNumber + 1)
    else setUp({ email, country })
  }
  return (
    <form noValidate className="merchant-account" onSubmit={submit}>
      {stepNumber > 0 && <StepProgress step={stepNumber} count={steps.length} text={`Step ${stepNumber} of ${steps.length}`} />}
      <section key={stepNumber} ref={stepNumber > 0 ? focusNonInteractive : undefined}>
        {content}
      </section>
      <footer>
        {stepNumber > 1 && (
          <Button variant="secondary" disabled={isSettingUp} onClick={() => goTo(stepNumber - 1)}>
            {t('back', 'Back')}
          </Button>
        )}
        <Button type="submit" loading={isSettingUp}>
          {button}
        </Button>
      </footer>
    </form>
  )
}

function MerchantSetupIntro({ group }: { group: SellingGroup }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  return (
    <SetupMessage title={t('setup_merchant_account', 'Setup Merchant Account')}>
      {isEventGroup(group)
        ? t('merchant_account_setup_needed', 'Before you can accept payments for your tickets, you need a merchant account setup.')
        : t(
            'merchant_account_subs_setup_needed',
            'Before you can accept payments for your subscriptions, you need a merchant account setup.',
          )}
    </SetupMessage>
  )
}

function MerchantEmailStep(field: MerchantFieldProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  return (
    <>
      <p>
        {t(
          'fiduciary_email',
          'Enter the email address you want connected to your merchant account. Please note it should be connected to a fiduciary of your organization.',
        )}
      </p>
      <MerchantEmail {...field} />
    </>
  )
}

function ConnectedAccountLastStep() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  return (
    <SetupMessage title={t('complete_merchant_account', 'Complete Merchant Account')}>
      {t(
        'stripe_as_payment_processor',
        'We use Stripe as a payment processor to ensure seamless, secure payments around the world. Click continue to finish setting up your Merchant account with stripe.',
      )}
    </SetupMessage>
  )
}

const SetupMessage = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="shop-message">
    <LottieAnimation lottieData={STRIPE_LOGO_ANIMATION} width={250} height={250} customStyle={{ opacity: 1 }} loop={false} />
    <h3>{title}</h3>
    <p>{children}</p>
  </div>
)

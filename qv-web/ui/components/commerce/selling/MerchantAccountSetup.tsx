import { type FormEvent, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { Button } from '../../../dsc/button/Button'
import { StepProgress } from '../../../dsc/feedback/StepProgress'
import { focusToRead } from '../../../dsc/overlay/focusToRead'
import { isEventGroup } from '../../group/group'
import { isCountry, isEmail, MerchantCountry, MerchantEmail } from './merchantFields'
import { STRIPE_LOGO_ANIMATION } from './stripeLogo'
import { type MerchantAccountProps, useMerchantPages } from './useMerchantPages'

const STEPS = 3

/** Leads a group that has no merchant account yet to its first one. */
export function MerchantAccountSetup(props: MerchantAccountProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.stripe' })
  const [step, setStep] = useState(0)
  const [isChecked, setIsChecked] = useState(false)
  const [country, setCountry] = useState('US')
  const [email, setEmail] = useState('')
  const { setUp, isSettingUp } = useMerchantPages(props)

  function goTo(next: number) {
    setStep(next)
    setIsChecked(false)
  }
  const goOnWhen = (isGood: boolean) => (isGood ? goTo(step + 1) : setIsChecked(true))
  const back = (
    <Button variant="secondary" disabled={isSettingUp} onClick={() => goTo(step - 1)}>
      {t('back', 'Back')}
    </Button>
  )
  const next = <Button type="submit">{t('next', 'Next')}</Button>

  if (step === 0) {
    return (
      <Step submit={() => goTo(1)} buttons={<Button type="submit">{t('get_started', 'Get Started')}</Button>}>
        <Greeting title={t('setup_merchant_account', 'Setup Merchant Account')}>
          {isEventGroup(props.group)
            ? t('merchant_account_setup_needed', 'Before you can accept payments for your tickets, you need a merchant account setup.')
            : t(
                'merchant_account_subs_setup_needed',
                'Before you can accept payments for your subscriptions, you need a merchant account setup.',
              )}
        </Greeting>
      </Step>
    )
  }
  if (step === 1) {
    return (
      <Step key={step} number={step} submit={() => goOnWhen(isCountry(country))} buttons={next}>
        <MerchantCountry value={country} onChange={setCountry} isWrong={isChecked && !isCountry(country)} />
      </Step>
    )
  }
  if (step === 2) {
    return (
      <Step
        key={step}
        number={step}
        submit={() => goOnWhen(isEmail(email))}
        buttons={
          <>
            {back}
            {next}
          </>
        }
      >
        <p>
          {t(
            'fiduciary_email',
            'Enter the email address you want connected to your merchant account. Please note it should be connected to a fiduciary of your organization.',
          )}
        </p>
        <MerchantEmail value={email} onChange={setEmail} isWrong={isChecked && !isEmail(email)} />
      </Step>
    )
  }
  const last = (
    <Button type="submit" loading={isSettingUp}>
      {isSettingUp ? t('redirecting', 'Redirecting...') : t('continue', 'Continue')}
    </Button>
  )
  return (
    <Step
      key={step}
      number={step}
      submit={() => setUp({ email, country })}
      buttons={
        <>
          {back}
          {last}
        </>
      }
    >
      <Greeting title={t('complete_merchant_account', 'Complete Merchant Account')}>
        {t(
          'stripe_as_payment_processor',
          'We use Stripe as a payment processor to ensure seamless, secure payments around the world. Click continue to finish setting up your Merchant account with stripe.',
        )}
      </Greeting>
    </Step>
  )
}

interface StepProps {
  /** The introduction isn't counted. */
  number?: number
  submit(): void
  buttons: ReactNode
  children: ReactNode
}

const beginHere = (step: HTMLElement | null) => focusToRead(step)

function Step({ number, submit, buttons, children }: StepProps) {
  function send(event: FormEvent) {
    event.preventDefault()
    submit()
  }
  return (
    <form noValidate className="merchant-account" onSubmit={send}>
      {number && <StepProgress step={number} count={STEPS} text={`Step ${number} of ${STEPS}`} />}
      <section ref={number ? beginHere : undefined}>{children}</section>
      <footer>{buttons}</footer>
    </form>
  )
}

const Greeting = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="shop-moment">
    <LottieAnimation lottieData={STRIPE_LOGO_ANIMATION} width={250} height={250} customStyle={{ opacity: 1 }} loop={false} />
    <h3>{title}</h3>
    <p>{children}</p>
  </div>
)

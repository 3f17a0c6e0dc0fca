import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { lazyScreen } from '../../generic/lazyScreen'
import { FieldErrorMessage } from '../FieldErrorMessage'
import PhoneInput from './PhoneInput'
import './SmsVerification.css'
import { type SmsVerificationProps, useSmsVerification } from './useSmsVerification'

/** Verifies a phone number with a code sent by SMS. */
export function SmsVerification(props: SmsVerificationProps) {
  const verification = useSmsVerification(props)
  const { step, error, submit } = verification
  return (
    <form className="sms-verification" onSubmit={submit}>
      {error && <FieldErrorMessage error={error} />}
      {step === 'phone' ? <SmsPhoneStep {...props} {...verification} /> : <SmsCodeStep {...props} {...verification} />}
    </form>
  )
}

export type StepProps = SmsVerificationProps & ReturnType<typeof useSmsVerification>

const SmsCodeStep = lazyScreen(() => import('./SmsCodeStep'))

function SmsPhoneStep({ phone, setPhone, isBusy }: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  return (
    <>
      <div className="sms-phone">
        <PhoneInput value={phone} onChange={setPhone} label={t('enter_sms', 'Phone number')} />
      </div>
      <Button type="submit" className="send-verification-button" loading={isBusy}>
        {t('send_verification', 'Send me a code')}
      </Button>
    </>
  )
}

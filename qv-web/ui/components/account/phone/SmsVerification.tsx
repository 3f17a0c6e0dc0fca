import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FieldErrorMessage } from '../FieldErrorMessage'
import PhoneInput from './PhoneInput'
import { SmsCodeInput } from './SmsCodeInput'
import './SmsVerification.css'
import { type SmsVerificationProps, useSmsVerification } from './useSmsVerification'

/** Proves a phone number with a code that comes by SMS. */
export function SmsVerification(props: SmsVerificationProps) {
  const verification = useSmsVerification(props)
  const { step, error, submit } = verification
  return (
    <form className="sms-verification" onSubmit={submit}>
      {error && <FieldErrorMessage error={error} />}
      {step === 'authorization' ? <SmsPhoneStep {...props} {...verification} /> : <SmsCodeStep {...props} {...verification} />}
    </form>
  )
}

type StepProps = SmsVerificationProps & ReturnType<typeof useSmsVerification>

const PREFIX = { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' }

function SmsPhoneStep({ phone, setPhone, isBusy }: StepProps) {
  const { t } = useTranslation('common', PREFIX)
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

function SmsCodeStep({ phone, hint, codesSent, isBusy, codeResentMsg, invalidCode, ...actions }: StepProps) {
  const { t } = useTranslation('common', PREFIX)
  return (
    <div id="sms-verification">
      <h3>{t('sms_instruction', 'Enter the code that we sent to {{phone}}', { phone })}</h3>
      {hint && <p>{hint}</p>}
      <SmsCodeInput key={codesSent} invalidCode={invalidCode} setInvalidCode={actions.setInvalidCode} setCode={actions.setCode} />
      {codeResentMsg && (
        <p className="code-resent" role="status">
          {t('sms_code_ent', "A code is good for ten minutes. If it doesn't come, ask again after that.")}
        </p>
      )}
      {invalidCode && (
        <p className="code-error" role="alert">
          {t('sms_code_wrong', 'This code is wrong or has expired.')}
        </p>
      )}
      <Button type="submit" loading={isBusy}>
        {t('verify', 'Confirm')}
      </Button>
      <footer>
        <span>{t('sms_didnt_receive', "Didn't get it?")}</span>
        <Button variant="quiet" size="small" disabled={isBusy} onClick={actions.resendCode}>
          {t('sms_send_again', 'Send again')}
        </Button>
        <Button variant="quiet" size="small" onClick={actions.changePhone}>
          {t('sms_change_phone', 'Change number')}
        </Button>
      </footer>
    </div>
  )
}

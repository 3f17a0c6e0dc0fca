import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { SmsCodeInput } from './SmsCodeInput'
import type { StepProps } from './SmsVerification'

/** Loaded on demand, once a code has been requested. */
export default function SmsCodeStep({ phone, hint, codesSent, isBusy, showsResentNotice, invalidCode, ...actions }: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepOne' })
  return (
    <div id="sms-verification">
      <h3>{t('sms_instruction', 'Enter the code that we sent to {{phone}}', { phone })}</h3>
      {hint && <small>{hint}</small>}
      <SmsCodeInput key={codesSent} invalidCode={invalidCode} setInvalidCode={actions.setInvalidCode} setCode={actions.setCode} />
      {showsResentNotice && (
        <p className="code-resent" role="status">
          {t('sms_code_ent', 'The code can take a minute to arrive. If you get two, use the latest one.')}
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

import { useSendVerifyEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useAction } from '../generic/useAction'
import './VerifyEmailBanner.css'

/** Reminds the user to confirm their email address, and can send the email again. */
export function VerifyEmailBanner({ email }: { email: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  const [sendVerifyEmail] = useSendVerifyEmailMutation()
  const [send, { isRunning, isDone }] = useAction(() => sendVerifyEmail({ variables: { email, host: window.location.host } }))
  return (
    <p className="verify-email-banner" role="status">
      <strong>{t('unverified', 'Your email address is not confirmed yet.')}</strong>
      {isDone ? (
        <span>{t('verification_sent', 'An email is on its way to {{email}}.', { email })}</span>
      ) : (
        <button type="button" disabled={isRunning} onClick={send}>
          {t('resend_verification', 'Send the email again')}
        </button>
      )}
    </p>
  )
}

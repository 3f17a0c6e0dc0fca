import { useSendPasswordResetForEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { ResetFrame } from './ResetFrame'
import { useRequestNotice } from './useRequestNotice'

/** Requests an email with a link to reset the password. */
export function ForgotPasswordForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  // The email address that was typed at the login.
  const { state } = useLocation()
  const [email, setEmail] = useState<string>(state?.email ?? '')
  const [sendPasswordReset, { loading }] = useSendPasswordResetForEmailMutation()
  const { notice, showError, trackRequest } = useRequestNotice()

  function send() {
    if (!EMAIL_REGEX.test(email.toLowerCase())) return showError(t('reset_pw_prompt', 'Please enter the email address of your account.'))
    trackRequest(
      sendPasswordReset({ variables: { email, host: window.location.host } }),
      t('sending_pw_reset', 'Sending a link to {{email}}...', { email }),
      t('pw_reset_sent', 'If there is an account for {{email}}, a link is on its way.', { email }),
    )
  }

  return (
    <ResetFrame description={t('forgot_pw_description', 'We will send you a link to choose a new one.')} notice={notice} onSubmit={send}>
      <TextField
        id="Email"
        type="email"
        name="email"
        autoComplete="off"
        maxLength={256}
        label={t('placeholders.email', 'Email')}
        value={email}
        onChange={setEmail}
      />
      <Button type="submit" loading={loading}>
        {t('send_reset', 'Send me a link')}
      </Button>
    </ResetFrame>
  )
}

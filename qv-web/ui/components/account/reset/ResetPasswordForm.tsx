import { getSessionToken } from 'qv-core/client/sessionToken'
import { getQueryParam } from 'qv-core/config/urls'
import { useResetPasswordWithTokenMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate, useParams } from 'react-router'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useLogout } from '../../navigation/useLogout'
import { passwordProblem, passwordRule } from '../passwordProblem'
import { ResetFrame } from './ResetFrame'
import { useRequestNotice } from './useRequestNotice'

/** The page that the link in the email opens. */
export function ResetPasswordForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const { token = '' } = useParams()
  const { search } = useLocation()
  const email = getQueryParam('email', search)
  const [password, setPassword] = useState('')
  const [passwordConfirm, setPasswordConfirm] = useState('')
  const [hasFailed, setHasFailed] = useState(false)
  const navigate = useNavigate()
  const logOut = useLogout()
  const [resetPassword, { loading }] = useResetPasswordWithTokenMutation()
  const { notice, showError, trackRequest } = useRequestNotice()

  async function change() {
    const problem = passwordProblem(password, passwordConfirm)
    if (problem) return showError(problem)
    const request = resetPassword({ variables: { token, password, passwordConfirm } })
    const doneText = t('password_reset', 'Your new password is set.')
    const isDone = await trackRequest(request, t('resetting_pw', 'Changing your password...'), doneText)
    setHasFailed(!isDone)
    if (!isDone) return
    const goToLogin = () => navigate(email ? '/login?mode=email' : '/login', { replace: true, state: { notice: doneText, email } })
    // If this browser still has a session from before the reset, end it first.
    if (getSessionToken() === null) goToLogin()
    else logOut(goToLogin)
  }

  const newPassword = { type: 'password', autoComplete: 'new-password', maxLength: 256 }
  return (
    <ResetFrame
      description={t('reset_pw_description', "Choose a password that you don't use anywhere else.")}
      notice={notice}
      onSubmit={change}
    >
      <TextField
        {...newPassword}
        id="Password"
        name="password"
        label={t('placeholders.new_password', 'New password')}
        hint={passwordRule()}
        value={password}
        onChange={setPassword}
      />
      <TextField
        {...newPassword}
        id="Password-Confirm"
        name="password-confirm"
        label={t('placeholders.password_confirm', 'Repeat new password')}
        value={passwordConfirm}
        onChange={setPasswordConfirm}
      />
      <Button type="submit" loading={loading}>
        {t('change_password', 'Change password')}
      </Button>
      {hasFailed && email && (
        <ButtonLink variant="secondary" to="/reset">
          {t('new_reset_link', 'Send me a new link')}
        </ButtonLink>
      )}
    </ResetFrame>
  )
}

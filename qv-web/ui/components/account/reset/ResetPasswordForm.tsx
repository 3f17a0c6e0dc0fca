import { useResetPasswordWithTokenMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { AccountField } from '../AccountField'
import { passwordProblem } from '../passwordProblem'
import { useRequestNotice } from './useRequestNotice'

/** Where the mailed link leads. */
export function ResetPasswordForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const { token = '' } = useParams()
  const [password, setPassword] = useState('')
  const [passwordConfirm, setPasswordConfirm] = useState('')
  const [isReset, setIsReset] = useState(false)
  const [resetPassword, { loading }] = useResetPasswordWithTokenMutation()
  const { notice, refuse, follow } = useRequestNotice()

  async function change(event: FormEvent) {
    event.preventDefault()
    const problem = passwordProblem(password, passwordConfirm)
    if (problem) return refuse(problem)
    const request = resetPassword({ variables: { token, password, passwordConfirm } })
    setIsReset(await follow(request, t('resetting_pw', 'Changing your password...'), t('password_reset', 'Your new password is set.')))
  }

  const newPassword = { type: 'password', autoComplete: 'new-password' }
  return (
    <>
      <header>
        <h1>{t('reset_title', 'Reset your password')}</h1>
        {!isReset && <p>{t('reset_pw_description', 'Choose a password that you use nowhere else.')}</p>}
      </header>
      {notice}
      {isReset ? (
        <ButtonLink to="/login?mode=email">{t('go_to_login', 'Log in')}</ButtonLink>
      ) : (
        <form onSubmit={change} noValidate>
          <AccountField
            {...newPassword}
            id="Password"
            name="password"
            label={t('placeholders.new_password', 'New password')}
            value={password}
            onChange={setPassword}
          />
          <AccountField
            {...newPassword}
            id="Password-Confirm"
            name="password-confirm"
            label={t('placeholders.password_confirm', 'New password again')}
            value={passwordConfirm}
            onChange={setPasswordConfirm}
          />
          <Button type="submit" loading={loading}>
            {t('change_password', 'Change password')}
          </Button>
        </form>
      )}
    </>
  )
}

import { type LoginReply, loginWithPassword } from 'qv-core/client/login'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { logger } from 'qv-core/services/logger'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { AccountField } from '../AccountField'
import type { LogIn } from './useLogIn'

const log = logger('EmailLoginForm')

interface EmailLoginFormProps {
  logIn: LogIn
  isLoading: boolean
  setErrorMessage(error: LoginReply): void
  setSubmitFail(hasFailed: boolean): void
}

export function EmailLoginForm({ logIn, isLoading, setErrorMessage, setSubmitFail }: EmailLoginFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (!EMAIL_REGEX.test(email.toLowerCase())) return setSubmitFail(true)
    try {
      setSubmitFail(!(await logIn(() => loginWithPassword(email.trim(), password.trim()))))
    } catch (error) {
      log.error(error)
      setErrorMessage({ message: 'There was an error logging in. Please try again soon.' })
      setSubmitFail(true)
    }
  }

  return (
    <form onSubmit={submit}>
      <AccountField
        type="email"
        name="email"
        autoComplete="username"
        required
        label={t('placeholders.email', 'E-mail')}
        value={email}
        onChange={setEmail}
      />
      <AccountField
        type="password"
        name="password"
        autoComplete="current-password"
        required
        label={t('placeholders.password', 'Password')}
        value={password}
        onChange={setPassword}
      />
      <Link to="/reset" className="account-link">
        {t('forgot_password', 'Forgot your password')}?
      </Link>
      <Button type="submit" loading={isLoading}>
        {t('login', 'Log in')}
      </Button>
    </form>
  )
}

import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useAuthLink } from '../useAuthLink'
import type { useLogIn } from './useLogIn'

interface EmailLoginFormProps extends Pick<ReturnType<typeof useLogIn>, 'logInWithPassword' | 'isLoading'> {
  setSubmitFail(hasFailed: boolean): void
}

export function EmailLoginForm({ logInWithPassword, isLoading, setSubmitFail }: EmailLoginFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const authLink = useAuthLink()
  // After a password reset, the address is already known.
  const [email, setEmail] = useState<string>(useLocation().state?.email ?? '')
  const [password, setPassword] = useState('')

  async function submit(event: FormEvent) {
    event.preventDefault()
    setSubmitFail(!EMAIL_REGEX.test(email.toLowerCase()) || !(await logInWithPassword(email.trim(), password.trim())))
  }

  return (
    <form onSubmit={submit}>
      <TextField
        type="email"
        name="email"
        autoComplete="username"
        maxLength={256}
        required
        label={t('placeholders.email', 'Email')}
        value={email}
        onChange={setEmail}
      />
      <TextField
        type="password"
        name="password"
        autoComplete="current-password"
        maxLength={256}
        required
        label={t('placeholders.password', 'Password')}
        value={password}
        onChange={setPassword}
      />
      <Link to={authLink('/reset')} state={{ email }} className="account-link">
        {t('forgot_password', 'Forgot your password')}?
      </Link>
      <Button type="submit" loading={isLoading}>
        {t('login', 'Log in')}
      </Button>
    </form>
  )
}

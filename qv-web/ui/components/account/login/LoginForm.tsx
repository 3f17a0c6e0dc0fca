import { canSendSms } from 'qv-core/config/sms'
import { getQueryParam } from 'qv-core/config/urls'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { MailIcon, PhoneIcon } from '../../../dsc/icons'
import { focusNonInteractive } from '../../../dsc/overlay/focusNonInteractive'
import { lazyScreen } from '../../generic/lazyScreen'
import { AccountNotice } from '../AccountNotice'
import { useAuthLink } from '../useAuthLink'
import { SmsLoginForm } from './SmsLoginForm'
import { useLogIn } from './useLogIn'

const EmailLoginForm = lazyScreen(async () => ({ default: (await import('./EmailLoginForm')).EmailLoginForm }))

/** Logs in with a code sent by SMS, or with a password. */
export function LoginForm({ loginMode = canSendSms() ? 'phone' : 'email' }: { loginMode?: string }) {
  const { t } = useTranslation()
  const authLink = useAuthLink()
  const [mode, setMode] = useState(loginMode)
  const [submitFail, setSubmitFail] = useState(false)
  const heading = useRef<HTMLHeadingElement>(null)
  const { logIn, logInWithPassword, isLoading, errorMessage } = useLogIn()
  // The page that led here may have left a message to show.
  const { state, search } = useLocation()
  let notice: string | undefined = state?.notice
  if (getQueryParam('ended', search))
    notice ??= t('common:login_ended', 'You have been logged out. Log in again to carry on where you left off.')
  if (getQueryParam('returnTo', search)?.startsWith('/verify-email/'))
    notice ??= t('common:login_to_verify', 'Log in to confirm your email address. If you are changing it, use the previous one here.')

  return (
    <>
      <LoaderBar isLoading={isLoading} />
      <h1 ref={heading}>{t('common:global.form.login', 'Log in')}</h1>
      {notice && !submitFail && <AccountNotice>{notice}</AccountNotice>}
      {submitFail && (
        <AccountNotice color={errorMessage?.color} isError>
          {errorMessage?.message
            ? t('common:imports.qvWeb.ui.pages.login.loginForm.login_err', '{{loginErr}}', { loginErr: errorMessage.message })
            : t('common:imports.qvWeb.ui.pages.login.loginForm.login_err_fallback', 'Please enter your email address and your password.')}
        </AccountNotice>
      )}
      {mode === 'phone' && <SmsLoginForm logIn={logIn} />}
      {mode === 'email' && <EmailLoginForm logInWithPassword={logInWithPassword} isLoading={isLoading} setSubmitFail={setSubmitFail} />}
      {(mode !== 'email' || canSendSms()) && (
        <Button
          variant="secondary"
          icon={mode === 'email' ? <PhoneIcon size={18} /> : <MailIcon size={18} />}
          onClick={() => {
            setMode(mode === 'email' ? 'phone' : 'email')
            // The other form appears above the button, where screen reader users wouldn't look for it.
            focusNonInteractive(heading.current)
          }}
        >
          {mode === 'email'
            ? t('common:imports.qvWeb.ui.pages.login.loginForm.sms_login', 'Log in with a code by SMS')
            : t('common:imports.qvWeb.ui.pages.login.loginForm.email_login', 'Log in with email and password')}
        </Button>
      )}
      <p className="account-footer">
        {t('common:imports.qvWeb.ui.pages.login.loginForm.need_account', 'New here?')}{' '}
        <Link to={authLink('/join')}>{t('common:global.join', 'Join')}</Link>
      </p>
    </>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useVerifyEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, useEmailToVerifyQuery } from 'qv-core/graphql/user/generated/queries'
import { logger } from 'qv-core/services/logger'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { getErrorMessage } from '../../components/generic/useErrorToast'
import { VerifyEmailBanner } from '../../components/profile/VerifyEmailBanner'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ToastContext } from '../../dsc/toast/ToastProvider'

const log = logger('VerifyEmailPage')

/** The page behind the link in the verification email. The user must be logged in to the account that the address belongs to. */
export default function VerifyEmailPage() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const { token = '' } = useParams()
  const navigate = useNavigate()
  const { showToast } = use(ToastContext)
  const { currentUser } = useCurrentUser()
  const email = useEmailToVerifyQuery({ variables: { token } })
  // Confirming the address may add the user to a group that has invited them, so refetch the user.
  const [verifyEmail, { loading }] = useVerifyEmailMutation({ refetchQueries: [CurrentUserSimple] })

  async function verify() {
    try {
      await verifyEmail({ variables: { token } })
      showToast(t('email_verified', 'Your email address is confirmed.'), null, 6000)
      navigate(getRootRedirects().root_redirect_loggedin)
    } catch (error) {
      showToast(`${t('email_not_verified', 'There was an error verifying your email.')} ${getErrorMessage(error)}`, null, 5000)
      log.error('Email validation error', error)
    }
  }

  if (email.error) return <LoadFailure error={email.error} retry={() => email.refetch()} />
  if (!email.data) return <LoadingIndicator count={1} />
  const address = email.data.emailToVerify
  const unconfirmed = currentUser?.isVerified === false && currentUser.profile?.email
  return (
    <IntroPageLayout>
      <header>
        <h1>{t('verify_email_title', 'Your email address')}</h1>
        <p>
          {address
            ? t('verify_email_description', 'Please confirm that {{address}} is yours.', { address })
            : t('verified_email_failure', 'This link is no longer valid. Please ask for a new one.')}
        </p>
      </header>
      {!address && unconfirmed && <VerifyEmailBanner email={unconfirmed} />}
      {address && (
        <Button loading={loading} onClick={verify}>
          {t('verify_action', 'Confirm')}
        </Button>
      )}
    </IntroPageLayout>
  )
}

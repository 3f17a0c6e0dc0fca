import { getSessionToken } from 'qv-core/client/sessionToken'
import { useResetPasswordWithTokenMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { useLogout } from '../../navigation/useLogout'
import { AccountNotice } from '../AccountNotice'

/** The page that the link in a warning by SMS opens. */
export function RestorePhoneForm() {
  const { t } = useTranslation('common', { keyPrefix: 'restorePhone' })
  const { token = '' } = useParams()
  const navigate = useNavigate()
  const logOut = useLogout()
  const [resetPassword] = useResetPasswordWithTokenMutation()
  const [restore, { isRunning, error }] = useAction(
    async () => {
      // Without a password, the token restores the phone number.
      await resetPassword({ variables: { token, password: '', passwordConfirm: '' } })
      const notice = t('done', 'Your phone number is back. Log in with a code by SMS.')
      const goToLogin = () => navigate('/login', { replace: true, state: { notice } })
      if (getSessionToken() === null) goToLogin()
      else await logOut(goToLogin)
    },
    { showsError: true },
  )
  return (
    <>
      <header>
        <h1>{t('title', "Wasn't this you?")}</h1>
        <p>
          {t(
            'description',
            'This restores your phone number, removes the password and email address, and logs out all devices. If you have no account here, just close this page.',
          )}
        </p>
      </header>
      {error && <AccountNotice isError>{error}</AccountNotice>}
      <Button loading={isRunning} onClick={restore}>
        {t('restore', 'Undo the change')}
      </Button>
    </>
  )
}

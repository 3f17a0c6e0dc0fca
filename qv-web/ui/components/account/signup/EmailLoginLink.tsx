import { useSendPasswordResetForEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { AccountNotice } from '../AccountNotice'

/** Shown if the email address already has an account. The person may have forgotten it, or others may have created it for them. */
export function EmailLoginLink({ email }: { email: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })
  const [sendLink] = useSendPasswordResetForEmailMutation()
  const [send, { isRunning, isDone }] = useAction(() => sendLink({ variables: { email, host: window.location.host } }))
  if (isDone)
    return <AccountNotice>{t('pw_reset_sent', 'If there is an account for {{email}}, a link is on its way.', { email })}</AccountNotice>
  return (
    <Button variant="secondary" size="small" loading={isRunning} onClick={send}>
      {t('send_way_in', 'Is it yours? Send me a login link')}
    </Button>
  )
}

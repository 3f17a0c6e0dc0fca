import { useCurrentUser } from 'qv-core/client/currentUser'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { canSendSms } from 'qv-core/config/sms'
import { useConfirmIdentityMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { TextField } from '../../dsc/input/TextField'
import '../../dsc/overlay/ConfirmationDialog.css'
import { useAction } from '../generic/useAction'

interface IdentityDialogProps {
  /** Says what will change. */
  change: string
  /** Receives the server's proof, or nothing if the user cancels. */
  close(proof?: string): void
}

/** Asks for the user's password, or for a code that is sent to their phone. */
export default function IdentityDialog(props: IdentityDialogProps) {
  const { currentUser } = useCurrentUser()
  const [usesPassword, setUsesPassword] = useState(Boolean(currentUser?.hasPassword))
  return <IdentityForm key={String(usesPassword)} {...props} usesPassword={usesPassword} setUsesPassword={setUsesPassword} />
}

interface IdentityFormProps extends IdentityDialogProps {
  usesPassword: boolean
  setUsesPassword(usesPassword: boolean): void
}

function IdentityForm({ change, close, usesPassword, setUsesPassword }: IdentityFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'identityDialog' })
  const { currentUser } = useCurrentUser()
  const phone = canSendSms() ? currentUser?.profile?.phone : undefined
  const [secret, setSecret] = useState('')
  const [isCodeSent, setIsCodeSent] = useState(false)
  const [confirmIdentity] = useConfirmIdentityMutation()
  const [confirm, { isRunning, error }] = useAction(
    async (variables: { password?: string; code?: string }) => {
      const { data } = await confirmIdentity({ variables })
      if (data?.confirmIdentity) close(data.confirmIdentity)
      else setIsCodeSent(true)
    },
    { showsError: true },
  )
  const sendFirstCode = useEffectEvent(() => void (usesPassword || confirm({})))
  useEffect(() => sendFirstCode(), [])

  function submit(event: FormEvent) {
    event.preventDefault()
    if (secret) confirm(usesPassword ? { password: secret } : { code: secret.trim() })
  }
  return (
    <form className="confirmation" onSubmit={submit}>
      <h2>{t('title', 'Is it you?')}</h2>
      <p>{change}</p>
      {isCodeSent && (
        <p>
          {t(
            'code_sent',
            'We have sent a code to your current number, {{phone}}. It can take a minute to arrive. If you get two, use the latest one.',
            { phone },
          )}
        </p>
      )}
      <TextField
        autoFocus
        type={usesPassword ? 'password' : 'text'}
        inputMode={usesPassword ? undefined : 'numeric'}
        autoComplete={usesPassword ? 'current-password' : 'one-time-code'}
        label={usesPassword ? t('password', 'Password') : t('code', 'Code')}
        maxLength={256}
        value={secret}
        onChange={setSecret}
        error={error}
      />
      <div>
        {usesPassword && (
          // In a new tab, because the form behind this dialog has unsaved changes.
          <ButtonLink variant="quiet" size="small" to={IS_QUEST_EDITION ? '/sfl/forgot-password' : '/reset'} target="_blank">
            {t('forgot_password', 'Forgot your password?')}
          </ButtonLink>
        )}
        {phone && !usesPassword && (
          <Button variant="quiet" size="small" disabled={isRunning} onClick={() => confirm({})}>
            {t('send_again', 'Send again')}
          </Button>
        )}
        {phone && currentUser?.hasPassword && (
          <Button variant="quiet" size="small" disabled={isRunning} onClick={() => setUsesPassword(!usesPassword)}>
            {usesPassword ? t('use_code', 'Send me a code by SMS instead') : t('use_password', 'Use my password instead')}
          </Button>
        )}
      </div>
      <div className="confirmation-buttons">
        <Button variant="secondary" onClick={() => close()}>
          {t('cancel', 'Cancel')}
        </Button>
        <Button type="submit" loading={isRunning}>
          {t('confirm', 'Continue')}
        </Button>
      </div>
    </form>
  )
}

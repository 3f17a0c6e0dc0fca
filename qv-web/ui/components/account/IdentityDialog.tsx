import { useCurrentUser } from 'qv-core/client/currentUser'
import { canSendSms } from 'qv-core/config/sms'
import { useConfirmIdentityMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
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
export default function IdentityDialog({ change, close }: IdentityDialogProps) {
  const { t } = useTranslation('common', { keyPrefix: 'identityDialog' })
  const { currentUser } = useCurrentUser()
  const phone = canSendSms() ? currentUser?.profile?.phone : undefined
  const [usesPassword, setUsesPassword] = useState(Boolean(currentUser?.hasPassword))
  const [secret, setSecret] = useState('')
  const [confirmIdentity] = useConfirmIdentityMutation()
  const [confirm, { isRunning, error }] = useAction(
    async (variables: { password?: string; code?: string }) => {
      const { data } = await confirmIdentity({ variables })
      if (data?.confirmIdentity) close(data.confirmIdentity)
    },
    { showsError: true },
  )
  function sendCode() {
    setUsesPassword(false)
    setSecret('')
    confirm({})
  }
  const sendFirstCode = useEffectEvent(() => void (usesPassword || sendCode()))
  useEffect(() => sendFirstCode(), [])

  function submit(event: FormEvent) {
    event.preventDefault()
    if (secret) confirm(usesPassword ? { password: secret } : { code: secret.trim() })
  }
  return (
    <form className="confirmation" onSubmit={submit}>
      <h2>{t('title', 'Is it you?')}</h2>
      <p>{change}</p>
      {!usesPassword && <p>{t('code_sent', 'We have just sent a code to your current number, {{phone}}.', { phone })}</p>}
      <TextField
        key={String(usesPassword)}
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
      {phone && (
        <div>
          <Button variant="quiet" size="small" disabled={isRunning} onClick={sendCode}>
            {usesPassword ? t('use_code', 'Send me a code by SMS instead') : t('send_again', 'Send again')}
          </Button>
        </div>
      )}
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

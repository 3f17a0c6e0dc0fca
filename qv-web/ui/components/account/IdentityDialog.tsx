import { useCurrentUser } from 'qv-core/client/currentUser'
import { useConfirmIdentityMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { TextField } from '../../dsc/input/TextField'
import { useAction } from '../generic/useAction'
import './IdentityDialog.css'

/** Asks for the user's password or, if the account has none, for a code that is sent by SMS. */
export default function IdentityDialog({ close }: { close(isConfirmed: boolean): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'identityDialog' })
  const { currentUser } = useCurrentUser()
  const hasPassword = Boolean(currentUser?.hasPassword)
  const [secret, setSecret] = useState('')
  const [confirmIdentity] = useConfirmIdentityMutation()
  const [confirm, { isRunning, error }] = useAction(
    async (variables: { password?: string; code?: string }) => {
      const { data } = await confirmIdentity({ variables })
      if (data?.confirmIdentity) close(true)
    },
    { showsError: true },
  )
  const sendCode = useEffectEvent(() => void (hasPassword || confirm({})))
  useEffect(() => sendCode(), [])

  function submit(event: FormEvent) {
    event.preventDefault()
    if (secret) confirm(hasPassword ? { password: secret } : { code: secret.trim() })
  }
  return (
    <form className="identity-dialog" onSubmit={submit}>
      <h2>{t('title', 'Is it you?')}</h2>
      <p>
        {hasPassword
          ? t('password_reason', 'To change how you log in, please enter your password.')
          : t('code_reason', 'To change how you log in, please enter the code that we have sent to your phone.')}
      </p>
      <TextField
        autoFocus
        type={hasPassword ? 'password' : 'text'}
        inputMode={hasPassword ? undefined : 'numeric'}
        autoComplete={hasPassword ? 'current-password' : 'one-time-code'}
        label={hasPassword ? t('password', 'Password') : t('code', 'Code')}
        maxLength={256}
        value={secret}
        onChange={setSecret}
        error={error}
      />
      <footer>
        <Button variant="quiet" onClick={() => close(false)}>
          {t('cancel', 'Cancel')}
        </Button>
        <Button type="submit" loading={isRunning}>
          {t('confirm', 'Continue')}
        </Button>
      </footer>
    </form>
  )
}

import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { useConfirmIdentityMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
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

/** Asks for the user's password. */
export default function IdentityDialog({ change, close }: IdentityDialogProps) {
  const { t } = useTranslation('common', { keyPrefix: 'identityDialog' })
  const [password, setPassword] = useState('')
  const [confirmIdentity] = useConfirmIdentityMutation()
  const [confirm, { isRunning, error }] = useAction(
    async () => {
      const { data } = await confirmIdentity({ variables: { password } })
      close(data?.confirmIdentity ?? undefined)
    },
    { showsError: true },
  )

  function submit(event: FormEvent) {
    event.preventDefault()
    if (password) confirm()
  }
  return (
    <form className="confirmation" onSubmit={submit}>
      <h2>{t('title', 'Is it you?')}</h2>
      <p>{change}</p>
      <TextField
        autoFocus
        type="password"
        autoComplete="current-password"
        label={t('password', 'Password')}
        maxLength={256}
        value={password}
        onChange={setPassword}
        error={error}
      />
      {/* In a new tab, because the form behind this dialog has unsaved changes. */}
      <Link className="confirmation-link" to={IS_QUEST_EDITION ? '/sfl/forgot-password' : '/reset'} target="_blank">
        {t('forgot_password', 'Forgot your password?')}
      </Link>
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

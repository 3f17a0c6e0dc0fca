import type { FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { FieldErrorMessage } from '../../account/FieldErrorMessage'
import { passwordRule } from '../../account/passwordProblem'
import type { PasswordName, usePassword } from './usePassword'

export function PasswordForm({ password }: { password: ReturnType<typeof usePassword> }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount.password' })
  const { t: dialogText } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const { hasPassword, passwords, change, problem, problemAbove, isDone, isRunning } = password
  function submit(event: FormEvent) {
    event.preventDefault()
    password.submit()
  }

  const field = (name: PasswordName, label: string, hint?: string) => (
    <TextField
      type="password"
      name={name}
      label={label}
      hint={hint}
      autoComplete={name === 'oldPassword' ? 'current-password' : 'new-password'}
      maxLength={256}
      value={passwords[name]}
      onChange={(text) => change(name, text)}
    />
  )
  return (
    <form className="profile-password" onSubmit={submit}>
      {hasPassword && field('oldPassword', t('old', 'Current password'))}
      {field('newPassword', t('new', 'New password'), problem || problemAbove ? undefined : passwordRule())}
      {field('passwordConfirm', t('confirm', 'Repeat new password'))}
      {problem && <FieldErrorMessage error={problem} />}
      {isDone && (
        <p role="status" className="profile-password-done">
          {dialogText('password_change_success', 'Your password has been changed.')}
        </p>
      )}
      <Button type="submit" variant="secondary" loading={isRunning}>
        {hasPassword ? t('submit', 'Change password') : t('set', 'Set a password')}
      </Button>
    </form>
  )
}

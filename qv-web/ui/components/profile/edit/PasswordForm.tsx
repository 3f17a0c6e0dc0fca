import { useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { FieldErrorMessage } from '../../account/FieldErrorMessage'
import { passwordProblem } from '../../account/passwordProblem'
import { useChange } from '../../generic/useChange'

const EMPTY = { oldPassword: '', newPassword: '', passwordConfirm: '' }
const LONGEST = 100

export function PasswordForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount.password' })
  const { t: dialogText } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const [passwords, setPasswords] = useState(EMPTY)
  const [problem, setProblem] = useState<string>()
  const [updatePassword] = useUpdatePasswordMutation()
  const { oldPassword, newPassword, passwordConfirm } = passwords

  function findProblem() {
    if (!oldPassword || !newPassword || !passwordConfirm) return dialogText('errors.password_fields', 'Please fill in all three fields.')
    if (newPassword !== passwordConfirm) return dialogText('errors.password_match', 'The two new passwords are not the same.')
    return passwordProblem(newPassword, passwordConfirm)
  }
  const [save, { isRunning, isDone, failure }] = useChange(
    async () => {
      await updatePassword({ variables: { oldPassword, newPassword, newPasswordConfirmation: passwordConfirm } })
      setPasswords(EMPTY)
    },
    { showsFailure: true },
  )
  function submit(event: FormEvent) {
    event.preventDefault()
    const found = findProblem()
    setProblem(found)
    if (!found) save()
  }

  const field = (name: keyof typeof EMPTY, label: string) => (
    <TextField
      type="password"
      name={name}
      label={label}
      autoComplete={name === 'oldPassword' ? 'current-password' : 'new-password'}
      maxLength={LONGEST}
      value={passwords[name]}
      onChange={(text) => setPasswords({ ...passwords, [name]: text })}
    />
  )
  return (
    <form className="profile-password" onSubmit={submit}>
      {field('oldPassword', t('old', 'Your password until now'))}
      {field('newPassword', t('new', 'New password'))}
      {field('passwordConfirm', t('confirm', 'New password again'))}
      {(problem ?? failure) && <FieldErrorMessage error={problem ?? failure} />}
      {isDone && !problem && (
        <p role="status" className="profile-password-done">
          {dialogText('password_change_success', 'Your password is changed.')}
        </p>
      )}
      <Button type="submit" variant="secondary" loading={isRunning}>
        {t('submit', 'Change password')}
      </Button>
    </form>
  )
}

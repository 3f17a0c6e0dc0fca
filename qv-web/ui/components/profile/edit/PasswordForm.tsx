import { useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { AccountField } from '../../account/AccountField'
import { FieldErrorMessage } from '../../account/FieldErrorMessage'
import { passwordProblem } from '../../account/passwordProblem'

const log = logger('PasswordForm')

const EMPTY = { oldPassword: '', newPassword: '', passwordConfirm: '' }
const LONGEST = 100

export function PasswordForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileAccount.password' })
  const { t: dialogText } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const [passwords, setPasswords] = useState(EMPTY)
  const [outcome, setOutcome] = useState<{ problem?: string; isDone?: boolean }>({})
  const [updatePassword, { loading }] = useUpdatePasswordMutation()
  const { oldPassword, newPassword, passwordConfirm } = passwords

  function findProblem() {
    if (!oldPassword || !newPassword || !passwordConfirm) return dialogText('errors.password_fields', 'Please fill in all three fields.')
    if (newPassword !== passwordConfirm) return dialogText('errors.password_match', 'The two new passwords are not the same.')
    return passwordProblem(newPassword, passwordConfirm)
  }
  async function submit(event: FormEvent) {
    event.preventDefault()
    const problem = findProblem()
    if (problem) return setOutcome({ problem })
    try {
      await updatePassword({ variables: { oldPassword, newPassword, newPasswordConfirmation: passwordConfirm } })
      setPasswords(EMPTY)
      setOutcome({ isDone: true })
    } catch (error) {
      log.error(error)
      setOutcome({ problem: (error as Error).message })
    }
  }

  const field = (name: keyof typeof EMPTY, label: string) => (
    <AccountField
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
      {outcome.problem && <FieldErrorMessage error={outcome.problem} />}
      {outcome.isDone && (
        <p role="status" className="profile-password-done">
          {dialogText('password_change_success', 'Your password is changed.')}
        </p>
      )}
      <Button type="submit" variant="secondary" loading={loading}>
        {t('submit', 'Change password')}
      </Button>
    </form>
  )
}

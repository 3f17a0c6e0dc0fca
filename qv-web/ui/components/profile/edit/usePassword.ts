import { useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { passwordProblem } from '../../account/passwordProblem'
import { useChange } from '../../generic/useChange'

const EMPTY = { oldPassword: '', newPassword: '', passwordConfirm: '' }

export type PasswordName = keyof typeof EMPTY

/** A new password that is typed, and the way to save it. */
export function usePassword() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const [passwords, setPasswords] = useState(EMPTY)
  const [problem, setProblem] = useState<string>()
  const [updatePassword] = useUpdatePasswordMutation()
  const { oldPassword, newPassword, passwordConfirm } = passwords

  function findProblem() {
    if (!oldPassword || !newPassword || !passwordConfirm) return t('errors.password_fields', 'Please fill in all three fields.')
    if (newPassword !== passwordConfirm) return t('errors.password_match', 'The two new passwords are not the same.')
    return passwordProblem(newPassword, passwordConfirm)
  }
  const [save, { isRunning, isDone, failure }] = useChange(
    async () => {
      await updatePassword({ variables: { oldPassword, newPassword, newPasswordConfirmation: passwordConfirm } })
      setPasswords(EMPTY)
    },
    { showsFailure: true },
  )
  return {
    passwords,
    change: (name: PasswordName, text: string) => setPasswords({ ...passwords, [name]: text }),
    // The browser fills in the old one by itself.
    isBegun: Boolean(newPassword || passwordConfirm),
    problem: problem ?? failure,
    isRunning,
    isDone: isDone && !problem,
    /** Tells whether the new password counts. */
    async submit() {
      const found = findProblem()
      setProblem(found)
      return !found && save()
    },
  }
}

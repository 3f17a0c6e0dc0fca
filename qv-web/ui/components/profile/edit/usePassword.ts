import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { passwordProblem } from '../../account/passwordProblem'
import { useChangePassword } from '../../account/useChangePassword'
import { useAction } from '../../generic/useAction'

const EMPTY = { oldPassword: '', newPassword: '', passwordConfirm: '' }

export type PasswordName = keyof typeof EMPTY

/** The form state of a new password. */
export function usePassword({ hasPassword }: Pick<CurrentUser, 'hasPassword'>) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const [passwords, setPasswords] = useState(EMPTY)
  const [problem, setProblem] = useState<string>()
  const [isWithProfile, setIsWithProfile] = useState(false)
  const { refetchCurrentUser } = useCurrentUser()
  const changePassword = useChangePassword()
  const { oldPassword, newPassword, passwordConfirm } = passwords

  function findProblem() {
    if ((hasPassword && !oldPassword) || !newPassword || !passwordConfirm)
      return t('errors.password_fields', 'Please fill in all of these fields.')
    if (newPassword !== passwordConfirm) return t('errors.password_match', "The two new passwords don't match.")
    return passwordProblem(newPassword, passwordConfirm)
  }
  const [save, { isRunning, isDone, error }] = useAction(
    async () => {
      await changePassword({ oldPassword, newPassword, newPasswordConfirmation: passwordConfirm })
      setPasswords(EMPTY)
      if (!hasPassword) await refetchCurrentUser()
    },
    { showsError: true },
  )
  return {
    hasPassword,
    passwords,
    change: (name: PasswordName, text: string) => setPasswords({ ...passwords, [name]: text }),
    // The old password doesn't count, because browsers fill it in by themselves.
    hasInput: Boolean(newPassword || passwordConfirm),
    /** An error is shown above the whole editor if the user has saved everything at once, otherwise in the password form. */
    problem: isWithProfile ? undefined : (problem ?? error),
    problemAbove: isWithProfile ? (problem ?? error) : undefined,
    isRunning,
    isDone: isDone && !problem,
    /** Resolves to whether the new password was saved. */
    async submit(withProfile = false) {
      setIsWithProfile(withProfile)
      const found = findProblem()
      setProblem(found)
      return !found && save()
    },
  }
}

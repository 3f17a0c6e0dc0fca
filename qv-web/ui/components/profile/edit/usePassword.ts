import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { passwordProblem } from '../../account/passwordProblem'
import { useChangePassword } from '../../account/useChangePassword'
import { useAction } from '../../generic/useAction'

const EMPTY = { oldPassword: '', newPassword: '', passwordConfirm: '' }

export type PasswordName = keyof typeof EMPTY

/** A new password that is typed, and the way to save it. */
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
    // The browser fills in the old one by itself.
    isBegun: Boolean(newPassword || passwordConfirm),
    /** Said once: above the whole editor when that was saved, else in the password's own form. */
    problem: isWithProfile ? undefined : (problem ?? error),
    problemAbove: isWithProfile ? (problem ?? error) : undefined,
    isRunning,
    isDone: isDone && !problem,
    /** Tells whether the new password counts. */
    async submit(withProfile = false) {
      setIsWithProfile(withProfile)
      const found = findProblem()
      setProblem(found)
      return !found && save()
    },
  }
}

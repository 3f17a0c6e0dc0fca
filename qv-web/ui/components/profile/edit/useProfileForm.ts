import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useDraftChanges } from '../../editing/useDraftChanges'
import { useSaveAll } from '../../editing/useSaveAll'
import { useAction } from '../../generic/useAction'
import { getOriginalTexts, type ProfileChanges, toProfileUpdate } from './profileChanges'
import { usePassword } from './usePassword'

export function useProfileForm(user: CurrentUser, close: () => void) {
  const { refetchCurrentUser } = useCurrentUser()
  const draft = useDraftChanges<ProfileChanges>(user.profile ?? {})
  // A new email address isn't kept in the draft: somebody else could enter theirs at an unlocked device, for the owner to save later.
  const [email, setEmail] = useState<string>()
  const hasNewEmail = email !== undefined
  const edited = hasNewEmail ? { ...draft.edited, email } : draft.edited
  const before = hasNewEmail ? { ...draft.before, email: user.profile?.email } : draft.before
  function change({ email: newEmail, ...others }: ProfileChanges) {
    if (typeof newEmail === 'string') setEmail(newEmail)
    if (Object.keys(others).length > 0) draft.change(others)
  }
  const [emailProblem, setEmailProblem] = useState<string>()
  const [updateUser] = useUpdateUserMutation()
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const password = usePassword(user)
  const values = { ...user.profile, ...edited }
  const update = toProfileUpdate(edited, before)
  const saveAll = useSaveAll(before, edited, (newValues, previous) =>
    updateUser({
      variables: { _id: user._id, ...toProfileUpdate(newValues, previous), before: { _id: user._id, ...getOriginalTexts(previous) } },
    }),
  )

  const [save, { isRunning }] = useAction(async () => {
    if (!values.full_name?.trim()) return showToast(t('common:profile_name_missing', 'Please enter your name.'), null, 6000)
    if (password.hasInput && !(await password.submit(true))) return
    await saveAll()
    if (update.email)
      showToast(
        t('common:imports.qvWeb.ui.components.profile.profileHeader.verification_sent', 'An email is on its way to {{email}}.', { email }),
        null,
        6000,
      )
    refetchCurrentUser()
    close()
  })

  return {
    user,
    values,
    password,
    isChanged: password.hasInput || Object.keys(update).length > 0,
    change,
    emailProblem,
    setEmailProblem,
    save,
    isSaving: isRunning,
  }
}

export type ProfileForm = ReturnType<typeof useProfileForm>

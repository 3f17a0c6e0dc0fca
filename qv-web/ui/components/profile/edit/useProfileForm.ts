import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useState } from 'react'
import { type ProfileChanges, toProfileUpdate } from './profileChanges'

const log = logger('DarkUpdateProfile')

export function useProfileForm(user: CurrentUser, close: () => void) {
  const { refetchCurrentUser } = useCurrentUser()
  const [changes, setChanges] = useState<ProfileChanges>({})
  const [emailProblem, setEmailProblem] = useState<string>()
  const [updateUser, { loading: isSaving, error }] = useUpdateUserMutation()

  async function save() {
    try {
      await updateUser({ variables: { _id: user._id, ...toProfileUpdate(changes, user.profile) } })
      refetchCurrentUser()
      close()
    } catch (error) {
      log.error(error)
    }
  }

  return {
    user,
    values: { ...user.profile, ...changes },
    change: (further: ProfileChanges) => setChanges((present) => ({ ...present, ...further })),
    emailProblem,
    setEmailProblem,
    save,
    isSaving,
    error,
  }
}

export type ProfileForm = ReturnType<typeof useProfileForm>

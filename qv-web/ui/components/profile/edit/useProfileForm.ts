import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { useChange } from '../../generic/useChange'
import { type ProfileChanges, toProfileUpdate } from './profileChanges'

export function useProfileForm(user: CurrentUser, close: () => void) {
  const { refetchCurrentUser } = useCurrentUser()
  const [changes, setChanges] = useState<ProfileChanges>({})
  const [emailProblem, setEmailProblem] = useState<string>()
  const [updateUser] = useUpdateUserMutation()

  const [save, { isRunning }] = useChange(async () => {
    await updateUser({ variables: { _id: user._id, ...toProfileUpdate(changes, user.profile) } })
    refetchCurrentUser()
    close()
  })

  return {
    user,
    values: { ...user.profile, ...changes },
    change: (further: ProfileChanges) => setChanges((present) => ({ ...present, ...further })),
    emailProblem,
    setEmailProblem,
    save,
    isSaving: isRunning,
  }
}

export type ProfileForm = ReturnType<typeof useProfileForm>

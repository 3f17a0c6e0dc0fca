import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { loginWithPassword } from 'qv-core/client/login'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { useDelayedLoading } from '../../../dsc/feedback/useDelayedLoading'
import { useModal } from '../../../dsc/overlay/useModal'
import { useLogIn } from '../../account/login/useLogIn'
import { isChild } from '../../account/userKinds'
import { DoorPicture } from '../editionIcons'
import { loginPasswordProblem } from '../editionRules'
import { guardianEmail } from '../heroes/heroes'
import { PasswordField, SkyForm } from '../SkyForm'
import { TamberlyLoader } from '../TamberlyLoader'
import { leaveAs } from './useEnterAccount'

export interface LockedDoorProps {
  /** The guardian is here, and the page still the child's: it leaves or reloads it. */
  successCallback(): void
  /** Otherwise it closes its modal. */
  onCancel?(): void
}

/** Between a child and the guardian's side stands the guardian's password. */
export default function LockedDoor({ successCallback, onCancel }: LockedDoorProps) {
  const { currentUser } = useCurrentUser()
  const { closeModal } = useModal()
  const client = useApolloClient()
  const [password, setPassword] = useState('')
  const [problem, setProblem] = useState<string>()
  const { logIn, isLoading, errorMessage, setErrorMessage } = useLogIn((token) => leaveAs(client, token, successCallback))
  const isSlow = useDelayedLoading(isLoading)

  async function enter() {
    const fault = loginPasswordProblem(password)
    setProblem(fault)
    setErrorMessage(undefined)
    if (fault) return
    try {
      await logIn(() => loginWithPassword(guardianEmail(currentUser), password))
    } catch {
      setProblem('There was an error logging in. Please try again soon.')
    }
  }

  if (isSlow && isLoading) return <TamberlyLoader loadingText="Switching Hero..." />
  const cancel = (
    <Button variant="secondary" onClick={onCancel ?? closeModal}>
      Cancel
    </Button>
  )
  if (isChild(currentUser) && !guardianEmail(currentUser)) {
    return (
      <div className="sky-page">
        <h1>Locked Door</h1>
        <p>It opens for your guardian, who can log in here once you have logged out.</p>
        <DoorPicture />
        {cancel}
      </div>
    )
  }
  return (
    <div className="sky-page">
      <h1>Locked Door</h1>
      <p>Enter your password.</p>
      <DoorPicture />
      <SkyForm onSubmit={enter}>
        <PasswordField autoComplete="off" value={password} error={problem ?? errorMessage?.message} onChange={setPassword} />
        <div className="sky-actions">
          {cancel}
          <Button type="submit" loading={isLoading}>
            Enter
          </Button>
        </div>
      </SkyForm>
    </div>
  )
}

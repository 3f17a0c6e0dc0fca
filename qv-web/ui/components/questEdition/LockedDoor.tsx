import { useCurrentUser } from 'qv-core/client/currentUser'
import { loginWithPassword } from 'qv-core/client/login'
import { type FormEvent, useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'
import { useModal } from '../../dsc/overlay/useModal'
import { useLogIn } from '../account/login/useLogIn'
import { DoorPicture, KeyIcon } from './editionIcons'
import { loginPasswordProblem } from './editionRules'
import { SkyField } from './SkyField'
import { TamberlyLoader } from './TamberlyLoader'

export interface LockedDoorProps {
  /** The guardian is here. */
  successCallback(): void
  /** Otherwise it closes its modal. */
  onCancel?(): void
}

/** Between a child and the guardian's side stands the guardian's password. */
export default function LockedDoor({ successCallback, onCancel }: LockedDoorProps) {
  const guardianEmail = useCurrentUser().currentUser?.guardianAccount?.profile?.email ?? ''
  const { closeModal } = useModal()
  const [password, setPassword] = useState('')
  const [problem, setProblem] = useState<string>()
  const { logIn, isLoading, errorMessage, setErrorMessage } = useLogIn()
  const isSlow = useDelayedLoading(isLoading)

  async function enter(event: FormEvent) {
    event.preventDefault()
    const fault = guardianEmail ? loginPasswordProblem(password) : 'Please ask your guardian to log in on a device of their own.'
    setProblem(fault)
    setErrorMessage(undefined)
    if (fault) return
    try {
      if (await logIn(() => loginWithPassword(guardianEmail, password))) successCallback()
    } catch {
      setProblem('There was an error logging in. Please try again soon.')
    }
  }

  if (isSlow && isLoading) return <TamberlyLoader loadingText="Switching Hero..." />
  return (
    <div className="sky">
      <h1>Locked Door</h1>
      <p>Enter your password.</p>
      <DoorPicture />
      <form className="sky-card" onSubmit={enter} noValidate>
        <SkyField
          label="Password"
          type="password"
          autoComplete="off"
          icon={<KeyIcon />}
          value={password}
          error={problem ?? errorMessage?.message}
          onChange={setPassword}
        />
        <div className="sky-actions">
          <Button variant="secondary" onClick={onCancel ?? closeModal}>
            Cancel
          </Button>
          <Button type="submit" loading={isLoading}>
            Enter
          </Button>
        </div>
      </form>
    </div>
  )
}

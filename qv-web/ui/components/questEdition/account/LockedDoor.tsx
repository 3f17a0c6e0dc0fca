import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { Link } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { useDelayedLoading } from '../../../dsc/feedback/useDelayedLoading'
import { useModal } from '../../../dsc/overlay/useModal'
import { useLogIn } from '../../account/login/useLogIn'
import { DoorPicture } from '../editionIcons'
import { emailProblem, hasNoProblems, loginPasswordProblem } from '../editionRules'
import { guardianEmail } from '../heroes/heroes'
import { EmailField, PasswordField, SkyForm } from '../SkyForm'
import { TamberlyLoader } from '../TamberlyLoader'
import { switchSession } from './useSwitchAccount'

export interface LockedDoorProps {
  /** Called when the guardian has logged in. The page still shows the child's data, so this must leave or reload it. */
  successCallback(): void
  /** By default, closes the surrounding modal. */
  onCancel?(): void
}

/** The parental gate: asks for the guardian's password before a child can open the guardian's pages. */
export default function LockedDoor({ successCallback, onCancel }: LockedDoorProps) {
  const { currentUser } = useCurrentUser()
  const { closeModal, closeAllModals } = useModal()
  const client = useApolloClient()
  // A child who signed up with a class code isn't told the guardian's email address.
  const storedEmail = guardianEmail(currentUser)
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [problems, setProblems] = useState<{ email?: string; password?: string }>({})
  const { logInWithPassword, isLoading, errorMessage, setErrorMessage } = useLogIn((token) => switchSession(client, token, successCallback))
  const isSlow = useDelayedLoading(isLoading)

  async function enter() {
    const newProblems = { email: storedEmail ? undefined : emailProblem(email), password: loginPasswordProblem(password) }
    setProblems(newProblems)
    setErrorMessage(undefined)
    if (hasNoProblems(newProblems)) await logInWithPassword(storedEmail || email.trim(), password, currentUser?._id)
  }

  if (isSlow && isLoading) return <TamberlyLoader loadingText="Switching Hero..." />
  return (
    <div className="sky-page">
      <h1>Locked Door</h1>
      <p>{storedEmail ? 'Enter your password.' : 'Ask your guardian or teacher to unlock it.'}</p>
      <DoorPicture />
      <SkyForm onSubmit={enter}>
        {!storedEmail && <EmailField value={email} error={problems.email} onChange={setEmail} />}
        {/* With "off", browsers fill in the guardian's saved password for the child. With "new-password", they suggest a new one. */}
        <PasswordField
          autoComplete="one-time-code"
          value={password}
          error={problems.password ?? errorMessage?.message}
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
        <p>
          <Link to="/sfl/forgot-password" onClick={closeAllModals}>
            FORGOT PASSWORD
          </Link>
        </p>
      </SkyForm>
    </div>
  )
}

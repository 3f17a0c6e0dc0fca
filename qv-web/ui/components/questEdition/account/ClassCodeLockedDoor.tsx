import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useRetainEphemeralUserAsChildAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { GuardianOfVerificationCode } from 'qv-core/graphql/user/generated/queries'
import { type FormEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { ArrowRightIcon, CloseIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import './ClassCodeLockedDoor.css'
import { DoorPicture, KeyIcon } from '../editionIcons'
import { normalizeCode } from '../editionRules'
import { SkyField } from '../SkyField'

export interface ClassCodeLockedDoorProps {
  /** The player is a guest and will keep their hero. */
  isEphemeral?: boolean
  /** The player wants to create an account. */
  isVerifying: boolean
  handleRedirect(): void
  /** By default, closes the surrounding modal. */
  onCancel?(): void
}

/** Asks a player to get their guardian, or to enter a guardian's code. */
export default function ClassCodeLockedDoor({ isEphemeral = false, isVerifying, handleRedirect, onCancel }: ClassCodeLockedDoorProps) {
  const { closeModal } = useModal()
  return (
    <div className="sky-page">
      <h1>Locked Door</h1>
      {isEphemeral && <p>You are playing as a guest. With an account you can keep your hero, and a guardian looks after it.</p>}
      <p>{isVerifying ? 'How do you want to create an account?' : 'Get your guardian to Login'}</p>
      <DoorPicture />
      <Button onClick={handleRedirect}>{isVerifying ? 'Verify Guardian' : "That's Me!"}</Button>
      {isVerifying && <CodeForm isEphemeral={isEphemeral} />}
      <Button variant="quiet" icon={<CloseIcon />} onClick={onCancel ?? closeModal}>
        Cancel
      </Button>
    </div>
  )
}

function CodeForm({ isEphemeral }: { isEphemeral: boolean }) {
  const client = useApolloClient()
  const navigate = useNavigate()
  const { closeAllModals } = useModal()
  const { refetchCurrentUser } = useCurrentUser()
  const [joinGuardian] = useRetainEphemeralUserAsChildAccountMutation()
  const [code, setCode] = useState('')
  const [problem, setProblem] = useState<string>()

  function goTo(url: string) {
    closeAllModals()
    navigate(url)
  }
  const [join, joining] = useAction(
    async (_guardian: string) => {
      await joinGuardian({ variables: { code } })
      await refetchCurrentUser()
      goTo('/sfl/verify-child')
    },
    { showsError: true, confirm: (guardian) => `This code belongs to ${guardian}. Is that your guardian or your teacher?` },
  )
  const [enter, { isRunning, error }] = useAction(
    async () => {
      const { data } = await client.query({ query: GuardianOfVerificationCode, variables: { code }, fetchPolicy: 'network-only' })
      const guardian = data?.guardianOfVerificationCode
      if (!guardian) setProblem('Invalid Code')
      else if (isEphemeral) join(guardian)
      // That page tells the child whose code it is.
      else goTo(`/sfl/class-code/${encodeURIComponent(code)}`)
    },
    { showsError: true },
  )
  function submit(event: FormEvent) {
    event.preventDefault()
    setProblem(code ? undefined : 'Code is required!')
    if (code) enter()
  }
  return (
    <form className="class-code-form" onSubmit={submit} noValidate>
      <SkyField
        label="Enter Code"
        icon={<KeyIcon />}
        autoCapitalize="characters"
        autoComplete="off"
        value={code}
        error={problem ?? error ?? joining.error}
        onChange={(text) => setCode(normalizeCode(text))}
      />
      <IconButton type="submit" label="Use the code" variant="primary" loading={isRunning || joining.isRunning}>
        <ArrowRightIcon />
      </IconButton>
    </form>
  )
}

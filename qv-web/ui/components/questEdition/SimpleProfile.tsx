import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTrackEvent } from 'qv-core/services/events'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { CheckmarkIcon, LogOutIcon, PencilIcon, PeopleIcon } from '../../dsc/icons'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { GuardianFeatureSet } from '../account/childFeatures'
import { isChild, isEphemeralUser } from '../account/userKinds'
import { useAction } from '../generic/useAction'
import { useLogout } from '../navigation/useLogout'
import { HeroAvatar } from './heroes/HeroAvatar'
import { guardianEmail, heroName, parseAvatar } from './heroes/heroes'
import './SimpleProfile.css'
import './Sky.css'
import { useClassCodeDoor } from './account/useClassCodeDoor'
import { LOCKED_DOOR_MODAL } from './modalOptions'
import { HeroEdit, LockedDoor } from './screens'

interface SimpleProfileProps {
  openInEditMode?: boolean
  randomize?: boolean
  /** Called when the profile has been closed. */
  onLeave?(): void
}

/** A player's own page, with their hero, name and age. */
export default function SimpleProfile({ openInEditMode = false, randomize = false, onLeave }: SimpleProfileProps) {
  const [isEditing, setIsEditing] = useState(openInEditMode)
  const leave = useEffectEvent(() => onLeave?.())
  useEffect(() => () => leave(), [])

  const showProfile = () => setIsEditing(false)
  return (
    <section className="sky-page simple-profile">
      {isEditing ? (
        <HeroEdit randomize={randomize} onSubmit={showProfile} onCancel={showProfile} />
      ) : (
        <ProfileView onEdit={() => setIsEditing(true)} />
      )}
    </section>
  )
}

function ProfileView({ onEdit }: { onEdit(): void }) {
  const { currentUser } = useCurrentUser()
  const look = parseAvatar(currentUser?.profile?.avatar)
  const age = currentUser?.profile?.simple?.age
  const openClassCodeDoor = useClassCodeDoor({ shouldCloseModal: true })
  const isGuest = isEphemeralUser(currentUser)
  // Children who signed up with a class code may share a device, so they can log out.
  const isFromClass = isChild(currentUser) && !guardianEmail(currentUser)
  const navigate = useNavigate()
  const { closeAllModals } = useModal()

  function play() {
    closeAllModals()
    navigate('/my-quests')
  }
  return (
    <>
      <HeroAvatar avatar={look.avatar} colors={look} />
      <img src="/images/tamberly/hover-shadow.svg" alt="hover shadow" className="simple-profile-shadow" width={120} height={20} />
      <h1>{heroName(currentUser)}</h1>
      {typeof age === 'number' && <p>Age {age}</p>}
      <Button onClick={play}>Play</Button>
      <div className="sky-actions">
        <Button variant="secondary" icon={<PencilIcon />} onClick={onEdit}>
          Edit
        </Button>
        {isGuest ? (
          <Button variant="secondary" icon={<CheckmarkIcon />} onClick={openClassCodeDoor}>
            Verify
          </Button>
        ) : (
          <HeroesButton />
        )}
      </div>
      {(isGuest || isFromClass) && <LogoutButton isGuest={isGuest} />}
    </>
  )
}

/** Switches to another hero. A child needs the guardian's password, unless the guardian allows children to switch. */
function HeroesButton() {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  const { newModal, closeAllModals } = useModal({ mobile: ModalType.FullScreen })
  const canSwitch = currentUser?.guardianAccount?.featureSets?.includes(GuardianFeatureSet.AllowChildrenAccountSwitching)

  function switchAccount() {
    closeAllModals()
    navigate('/account/switch')
  }
  function press() {
    if (!isChild(currentUser) || canSwitch) return switchAccount()
    newModal(<LockedDoor successCallback={() => location.assign('/account/switch')} />, LOCKED_DOOR_MODAL)
  }
  return (
    <Button variant="secondary" icon={<PeopleIcon />} onClick={press}>
      Heroes
    </Button>
  )
}

function LogoutButton({ isGuest }: { isGuest: boolean }) {
  const logOut = useLogout('/landing/sfl')
  const { trackEvent } = useTrackEvent()
  const [leave] = useAction(
    () => {
      trackEvent({ type: 'Logout' })
      return logOut()
    },
    {
      confirm: isGuest
        ? 'Are you sure you want to logout? Your PROGRESS WILL BE LOST unless you create an account.'
        : 'Are you sure you want to logout? Only the guardian or teacher whose code you used can log you in again.',
      confirmLabel: 'Logout',
      isDestructive: true,
    },
  )
  return (
    <Button variant="quiet" icon={<LogOutIcon />} onClick={leave}>
      Logout
    </Button>
  )
}

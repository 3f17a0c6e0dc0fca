import { useCurrentUser } from 'qv-core/client/currentUser'
import { use, useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { CheckmarkIcon, LogOutIcon, PencilIcon, PeopleIcon } from '../../dsc/icons'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { TOAST_POSITION_RESPONSIVE, ToastContext } from '../../dsc/toast/ToastProvider'
import { isChild, isEphemeralUser } from '../account/userKinds'
import { useLogout } from '../navigation/useLogout'
import './SimpleProfile.css'
import { HeroAvatar, HeroEdit, LockedDoor } from './screens'
import { TAMBERLY_SFL_ICON, TamberlyToastFooter } from './TamberlyToastFooter'
import { useClassCodeDoor } from './useClassCodeDoor'

const SIBLINGS_MAY_SWITCH = 'feature_sfl_allow_siblings_to_switch_accounts'

interface SimpleProfileProps {
  openInEditMode?: boolean
  randomize?: boolean
  /** The sheet has gone. */
  onLeave?(): void
}

/** A player's own page: the hero, a name and an age. */
export default function SimpleProfile({ openInEditMode = false, randomize = false, onLeave }: SimpleProfileProps) {
  const [isEditing, setIsEditing] = useState(openInEditMode)
  const leave = useEffectEvent(() => onLeave?.())
  useEffect(() => () => leave(), [])

  const showProfile = () => setIsEditing(false)
  return (
    <section className="simple-profile">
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
  const { full_name, simple, avatar } = currentUser?.profile ?? {}
  const openClassCodeDoor = useClassCodeDoor({ shouldCloseModal: true })
  const isGuest = isEphemeralUser(currentUser)
  return (
    <>
      <HeroAvatar avatar={avatar?.avatar ?? 'speedy'} colors={{ skinTone: avatar?.skinTone ?? '#C36A3B' }} />
      <h2>{simple?.name ?? full_name}</h2>
      {typeof simple?.age === 'number' && <p>Age {simple.age}</p>}
      <div className="simple-profile-actions">
        <Button icon={<PencilIcon />} onClick={onEdit}>
          Edit
        </Button>
        {isGuest ? (
          <Button icon={<CheckmarkIcon />} onClick={openClassCodeDoor}>
            Verify
          </Button>
        ) : (
          <HeroesButton />
        )}
      </div>
      {isGuest && <GuestLogoutButton />}
    </>
  )
}

/** A child needs the guardian's password, unless the guardian lets the children switch by themselves. */
function HeroesButton() {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  const { newModal, closeAllModals } = useModal({ mobile: ModalType.FullScreen })
  const maySwitch = currentUser?.guardianAccount?.featureSets?.includes(SIBLINGS_MAY_SWITCH)

  function switchAccount() {
    closeAllModals()
    navigate('/account/switch')
  }
  function press() {
    if (!isChild(currentUser) || maySwitch) return switchAccount()
    newModal(<LockedDoor successCallback={switchAccount} />, {
      className: 'no-top-padding no-bottom-padding no-notch',
      hideButton: true,
      widen: true,
      addShadow: true,
    })
  }
  return (
    <Button icon={<PeopleIcon />} onClick={press}>
      Heroes
    </Button>
  )
}

function GuestLogoutButton() {
  const { showCustomToast, hideToast } = use(ToastContext)
  const { closeAllModals } = useModal()
  const navigate = useNavigate()
  const logOut = useLogout('/landing/sfl')

  const leave = () =>
    logOut((destination) => {
      closeAllModals()
      hideToast()
      navigate(destination)
    })
  const ask = () =>
    showCustomToast(
      'Are you sure you want to logout? Your PROGRESS WILL BE LOST unless you create an account.',
      null,
      5000,
      TOAST_POSITION_RESPONSIVE,
      TAMBERLY_SFL_ICON,
      <TamberlyToastFooter showVerify showLogout shouldCloseModal handleLogout={leave} />,
    )
  return (
    <Button variant="quiet" icon={<LogOutIcon />} onClick={ask}>
      Logout
    </Button>
  )
}

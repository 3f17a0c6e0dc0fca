import { useCurrentUser } from 'qv-core/client/currentUser'
import { getQueryParam, withQuery } from 'qv-core/config/urls'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { GuardianTab } from '../../components/account/childFeatures'
import { isChild, isEphemeralUser } from '../../components/account/userKinds'
import { ListEnd } from '../../components/generic/PagedList'
import { GuardianOnly } from '../../components/questEdition/account/GuardianOnly'
import { useClassCodeDoor } from '../../components/questEdition/account/useClassCodeDoor'
import { VerificationReminder } from '../../components/questEdition/account/VerificationReminder'
import type { ChildAccount } from '../../components/questEdition/heroes/HeroEdit'
import { heroLook, heroName } from '../../components/questEdition/heroes/heroes'
import { MiniAvatar } from '../../components/questEdition/heroes/MiniAvatar'
import { useFamily } from '../../components/questEdition/heroes/useFamily'
import { HERO_MODAL, LOCKED_DOOR_MODAL } from '../../components/questEdition/modalOptions'
import { SkyError, SkyPage } from '../../components/questEdition/SkyPage'
import { AccountSettingsFrame, ChildPermissions, GuardianSettings, LockedDoor } from '../../components/questEdition/screens'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon, CloseIcon, LockIcon, PlusIcon, PreferencesIcon } from '../../dsc/icons'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import './AccountSwitchPage.css'
import { HeroOptions } from './HeroOptions'
import { NewHeroForm } from './NewHeroForm'

/** Lets a family choose which of its heroes to play as. */
export default function AccountSwitchPage() {
  return (
    <GuardianOnly canSiblingsSwitch>
      <Heroes />
    </GuardianOnly>
  )
}

function Heroes() {
  const { currentUser } = useCurrentUser()
  const family = useFamily()
  const heroes = family.items ?? []
  if (!family.items && !family.error) return <SkyPage>{null}</SkyPage>
  return (
    <SkyPage>
      <h1>{heroes.length > 0 ? 'Choose Your Hero' : 'Create A Hero'}</h1>
      {!family.items && (
        <div className="sky-card">
          <SkyError>Your heroes could not be loaded.</SkyError>
          <Button onClick={() => family.refetch()}>Try Again</Button>
        </div>
      )}
      <div className="hero-tiles">
        {heroes.map((account) => account && <HeroTile key={account._id} account={account} />)}
        <NewHeroButton />
      </div>
      <ListEnd list={family} hasMoreButton />
      {currentUser?.type === 'guardian' && !currentUser.isVerified && (
        <div className="sky-card">
          <VerificationReminder />
        </div>
      )}
      <SwitcherFooter hasHeroes={heroes.length > 0} />
    </SkyPage>
  )
}

function HeroTile({ account }: { account: ChildAccount }) {
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  return (
    <button type="button" className="hero-tile" onClick={() => newModal(<HeroOptions childAccount={account} />, HERO_MODAL)}>
      <span className="hero-circle">
        <MiniAvatar {...heroLook(account)} />
        {account._id === currentUser?._id && (
          <span className="hero-badge">
            <CheckmarkIcon size={18} aria-hidden={undefined} role="img" aria-label="Playing now" />
          </span>
        )}
      </span>
      <span>{heroName(account)}</span>
    </button>
  )
}

const VERIFY_FIRST = 'Verify your email to create a hero!'

function NewHeroButton() {
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const [problem, setProblem] = useState<string>()

  function press() {
    if (isEphemeralUser(currentUser)) return setProblem(VERIFY_FIRST)
    if (isChild(currentUser)) return setProblem('Must be logged in as a Guardian to create a hero!')
    if (currentUser?.type !== 'guardian')
      return setProblem('Only guardians can create heroes. Please sign up as a guardian with another email address.')
    if (!currentUser.isVerified) return setProblem(VERIFY_FIRST)
    setProblem(undefined)
    newModal(<NewHeroForm />, HERO_MODAL)
  }
  return (
    <button type="button" className="hero-tile" onClick={press}>
      <span className="hero-circle">
        <span className="new-hero">
          <PlusIcon size={52} strokeWidth={4} />
        </span>
      </span>
      <span>New Hero</span>
      <SkyError>{problem}</SkyError>
    </button>
  )
}

const LEFT = { desktop: ModalType.Left, mobile: ModalType.Left }

const PANELS: Record<GuardianTab, ReactNode> = {
  guardian_settings: (
    <AccountSettingsFrame title="Account Settings">
      <GuardianSettings />
    </AccountSettingsFrame>
  ),
  child_permissions: (
    <AccountSettingsFrame title="Hero Permissions">
      <ChildPermissions />
    </AccountSettingsFrame>
  ),
}

function SwitcherFooter({ hasHeroes }: { hasHeroes: boolean }) {
  const open = useGuardianPanel()
  return (
    <footer className="sky-actions">
      <Button variant="secondary" icon={<PreferencesIcon />} onClick={() => open(GuardianTab.GuardianSettings)}>
        Settings
      </Button>
      {hasHeroes && (
        <Button variant="secondary" icon={<LockIcon />} onClick={() => open(GuardianTab.ChildPermissions)}>
          Permissions
        </Button>
      )}
      <ButtonLink variant="secondary" className="icon-button" aria-label="Back to the quest" to="/my-quests">
        <CloseIcon />
      </ButtonLink>
    </footer>
  )
}

/**
 * Opens a panel for guardians. Children first need their guardian's password, which logs in the guardian; the page then reloads and opens
 * the panel. Guests are led to the sign-up instead.
 */
function useGuardianPanel() {
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal({ mobile: ModalType.FullScreen })
  const openClassCodeDoor = useClassCodeDoor()
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const requestedPanel = Object.values(GuardianTab).find((panel) => panel === getQueryParam('panel', search))

  function open(panel: GuardianTab) {
    if (isEphemeralUser(currentUser)) return openClassCodeDoor()
    const returnToPanel = () => location.assign(withQuery(pathname, { panel }))
    if (isChild(currentUser)) newModal(<LockedDoor successCallback={returnToPanel} />, LOCKED_DOOR_MODAL)
    else newModal(PANELS[panel], { className: 'tamberly-settings-modal', hideButton: true }, LEFT)
  }
  const openRequestedPanel = useEffectEvent((panel: GuardianTab) => {
    navigate(pathname, { replace: true })
    open(panel)
  })
  useEffect(() => {
    if (requestedPanel) openRequestedPanel(requestedPanel)
  }, [requestedPanel])
  return open
}

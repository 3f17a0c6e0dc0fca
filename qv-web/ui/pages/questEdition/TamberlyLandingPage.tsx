import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { getQueryParam } from 'qv-core/config/urls'
import { useCreateEphemeralUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useState } from 'react'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useAction } from '../../components/generic/useAction'
import { useSwitchAccount } from '../../components/questEdition/account/useSwitchAccount'
import { HeroAvatar } from '../../components/questEdition/heroes/HeroAvatar'
import { LOCKED_DOOR_MODAL } from '../../components/questEdition/modalOptions'
import { SkyError, SkyPage } from '../../components/questEdition/SkyPage'
import { ClassCodeLockedDoor } from '../../components/questEdition/screens'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import './TamberlyLandingPage.css'

/** The landing page of the quest edition: play at once, log in, or sign up. */
export default function TamberlyLandingPage() {
  // Only users who were logged in before are redirected below. Starting to play also logs the user in, but then navigates by itself.
  const [wasLoggedIn] = useState(() => getSessionToken() !== null)
  const navigate = useNavigate()
  const { search } = useLocation()
  const { newModal, closeAllModals } = useModal({ mobile: ModalType.FullScreen })
  const enterAccount = useSwitchAccount()
  const [createPlayer] = useCreateEphemeralUserMutation()
  const [play, { isRunning, error }] = useAction(
    async () => enterAccount((await createPlayer()).data?.createEphemeralUser?.token, '/my-quests?profile-editor=open'),
    { showsError: true },
  )
  const isSlow = useDelayedLoading(isRunning)

  function openDoor(isVerifying: boolean, destination: string) {
    const leave = () => {
      closeAllModals()
      navigate(destination)
    }
    newModal(<ClassCodeLockedDoor isVerifying={isVerifying} handleRedirect={leave} />, LOCKED_DOOR_MODAL)
  }

  if (isSlow && isRunning) return <TamberlyLoader loadingText="Creating Account..." />
  if (wasLoggedIn) return <Navigate replace to={getRootRedirects().root_redirect_loggedin} />
  return (
    <SkyPage>
      <h1 className="out-of-sight">Welcome</h1>
      <div className="landing-heroes">
        <HeroAvatar avatar="bat" colors={{ skinTone: '#F8BC93' }} />
        <HeroAvatar avatar="wonder" colors={{ skinTone: '#C36A3B' }} />
        <HeroAvatar avatar="speedy" colors={{ skinTone: '#5E2702' }} />
      </div>
      <div className="landing-buttons">
        {getQueryParam('ended', search) && (
          <p role="status" className="sky-card">
            You have been logged out. Ask your guardian or teacher to log you in again.
          </p>
        )}
        <SkyError>{error}</SkyError>
        <Button loading={isRunning} onClick={play}>
          PLAY
        </Button>
        <Button variant="secondary" onClick={() => openDoor(false, '/sfl/login')}>
          LOGIN
        </Button>
        <Button variant="secondary" onClick={() => openDoor(true, '/sfl/signup')}>
          SIGNUP
        </Button>
      </div>
    </SkyPage>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { isChild, isEphemeralUser } from '../../account/userKinds'
import { guardianEmail, heroName } from '../heroes/heroes'
import { SkyError } from '../SkyPage'

/** Warns users who log in or sign up on a device where a pupil or guest is playing, because they can't log that hero in again. */
export function HeroLogoutWarning() {
  const { currentUser } = useCurrentUser()
  const isGuest = isEphemeralUser(currentUser)
  const isPupil = isChild(currentUser) && !guardianEmail(currentUser)
  if (!isGuest && !isPupil) return null
  const name = heroName(currentUser)
  const advice = isGuest
    ? 'Nobody can undo that. Please'
    : `Only the guardian or teacher whose code ${name} used can undo that. If that isn't you, please`
  return (
    <SkyError>
      This will log out {name}. {advice} use another browser or device.
    </SkyError>
  )
}

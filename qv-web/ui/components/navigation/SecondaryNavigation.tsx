import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'

const MemberNavigation = preloadedScreen(() => import('./MemberNavigation'))
const VisitorNavigation = lazyScreen(() => import('./VisitorNavigation'))

/** The icons of the frame: in the band at the top, or along the bottom of a narrow window. */
export function SecondaryNavigation({ showActionButton = false }: { showActionButton?: boolean }) {
  const { currentUser } = useCurrentUser()
  if (currentUser) return <MemberNavigation currentUser={currentUser} showActionButton={showActionButton} />
  // Their name is on its way.
  if (getSessionToken() !== null) return null
  return <VisitorNavigation />
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'

const MemberNavigation = preloadedScreen(() => import('./MemberNavigation'))
const VisitorNavigation = lazyScreen(() => import('./VisitorNavigation'))

/** The navigation icons: in the top bar, or at the bottom of narrow windows. */
export function SecondaryNavigation({ showActionButton = false }: { showActionButton?: boolean }) {
  const { currentUser } = useCurrentUser()
  if (currentUser) return <MemberNavigation currentUser={currentUser} showActionButton={showActionButton} />
  // Logged in, but the user is still loading.
  if (getSessionToken() !== null) return null
  return <VisitorNavigation />
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { lazyScreen } from '../generic/lazyScreen'

export const MemberNavigation = lazyScreen(() => import('./MemberNavigation'))
const VisitorNavigation = lazyScreen(() => import('./VisitorNavigation'))
// Whoever is logged in sees it as soon as their name is known.
if (getSessionToken() !== null) MemberNavigation.prepare()

/** The icons of the frame: in the band at the top, or along the bottom of a narrow window. */
export function SecondaryNavigation({ showActionButton = false }: { showActionButton?: boolean }) {
  const { currentUser } = useCurrentUser()
  if (currentUser) return <MemberNavigation currentUser={currentUser} showActionButton={showActionButton} />
  // Their name is on its way.
  if (getSessionToken() !== null) return null
  return <VisitorNavigation />
}

import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

// What the messages open of other features. Each becomes a lazy import as soon as it is there.

export const ProfileQuickView = lazyScreen(() => import('../social/ProfileQuickView'))
export const ClaimAccount = notBuiltYet('Claim Account')

import { lazyScreen } from '../generic/lazyScreen'

// What the messages open of other features. Each becomes a lazy import as soon as it is there.

export const ProfileQuickView = lazyScreen(() => import('../social/ProfileQuickView'))

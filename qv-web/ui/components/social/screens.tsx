import { lazyScreen } from '../generic/lazyScreen'

export const ProfileQuickView = lazyScreen(() => import('./ProfileQuickView'))

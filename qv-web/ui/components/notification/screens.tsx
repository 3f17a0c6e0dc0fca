import { lazyScreen } from '../generic/lazyScreen'

export const NotifyPanel = lazyScreen(() => import('./NotifyPanel'))

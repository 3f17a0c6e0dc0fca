import { lazyScreen } from '../generic/lazyScreen'

export const ShareToThreadList = lazyScreen(() => import('./ShareToThreadList'))

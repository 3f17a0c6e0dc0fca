import { lazyScreen } from '../generic/lazyScreen'

export const CommentsDrawer = lazyScreen(() => import('./CommentsDrawer'))

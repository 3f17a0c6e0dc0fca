import { lazyScreen } from '../generic/lazyScreen'

export const SearchOverlay = lazyScreen(() => import('./SearchOverlay'))

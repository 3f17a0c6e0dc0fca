import { lazyScreen } from '../generic/lazyScreen'

export const SuggestedSearch = lazyScreen(() => import('./suggested/SuggestedSearch'))

export const DiscoverModal = lazyScreen(() => import('./modal/DiscoverModal'))

export const PostingSuggested = lazyScreen(() => import('./PostingSuggested'))

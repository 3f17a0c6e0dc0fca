import { lazyScreen } from '../generic/lazyScreen'

export const SuggestedSearch = lazyScreen(() => import('./suggested/SuggestedSearch'))

export const DiscoverModal = lazyScreen(() => import('./modal/DiscoverModal'))

export const PostingSuggested = lazyScreen(() => import('./PostingSuggested'))

export const DiscoverPage = lazyScreen(() => import('../../pages/discover/DiscoverPage'))
export const DiscoveryTabsPage = lazyScreen(() => import('../../pages/discover/DiscoveryTabsPage'))

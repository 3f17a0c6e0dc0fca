import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const SuggestedSearch = lazyScreen(() => import('./suggested/SuggestedSearch'))

export const DiscoverModal = lazyScreen(() => import('./modal/DiscoverModal'))

export const PostingSuggested = notBuiltYet('Suggestions')

export const DiscoverPage = lazyScreen(() => import('../../pages/discover/DiscoverPage'))
export const DiscoveryTabsPage = lazyScreen(() => import('../../pages/discover/DiscoveryTabsPage'))

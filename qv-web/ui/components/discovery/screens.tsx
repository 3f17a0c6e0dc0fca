import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const SuggestedSearch = lazyScreen(() => import('./suggested/SuggestedSearch'))

export const DiscoverModal = notBuiltYet('Discover')

export const PostingSuggested = notBuiltYet('Suggestions')

export const DiscoverPage = notBuiltYet('Discover')
export const DiscoveryTabsPage = notBuiltYet('Discovery')

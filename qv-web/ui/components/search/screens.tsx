// All screens share one search: `useSearchActions()` provides `showSearch()`, and `setCurrentScope(getScopeOf(group))` limits it to a group
// or card.

import { lazyScreen } from '../generic/lazyScreen'

export const SearchOverlay = lazyScreen(() => import('./SearchOverlay'))

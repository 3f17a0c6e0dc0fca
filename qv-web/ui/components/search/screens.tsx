// One search serves all screens: `useSearchActions()` gives `showSearch()`, and `setCurrentScope(getScopeOf(group))` to
// search inside a group or a card.

import { lazyScreen } from '../generic/lazyScreen'

export const SearchOverlay = lazyScreen(() => import('./SearchOverlay'))

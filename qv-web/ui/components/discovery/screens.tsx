import { notBuiltYet } from '../generic/NotBuiltYet'
import type { LinkableRecord, QuickLinks } from '../navigation/quickLinkEdits'
import type { StoredAlias } from '../navigation/useQuickLinks'

export const DiscoverModal = notBuiltYet('Discover')

interface SuggestedSearchProps {
  title: string
  addResult(record: LinkableRecord): void
  /** What is linked to already isn't offered. */
  suggestionsFilter: QuickLinks<StoredAlias>['quickLinks']
  filters: string[]
}
export const SuggestedSearch = notBuiltYet<SuggestedSearchProps>('Search')

export const PostingSuggested = notBuiltYet('Suggestions')

export const DiscoverPage = notBuiltYet('Discover')
export const DiscoveryTabsPage = notBuiltYet('Discovery')

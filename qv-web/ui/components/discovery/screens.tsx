import { notBuiltYet } from '../generic/NotBuiltYet'
import type { LinkableRecord } from '../navigation/quickLinkEdits'

export const DiscoverModal = notBuiltYet('Discover')

interface SuggestedSearchProps {
  title: string
  addResult(record: LinkableRecord): void
  /** What is linked to already isn't offered. */
  suggestionsFilter?: readonly ({ url?: string | null } | null | undefined)[] | null
  /** The kinds that are offered; without them all. */
  filters?: string[]
}
export const SuggestedSearch = notBuiltYet<SuggestedSearchProps>('Search')

export const PostingSuggested = notBuiltYet('Suggestions')

export const DiscoverPage = notBuiltYet('Discover')
export const DiscoveryTabsPage = notBuiltYet('Discovery')

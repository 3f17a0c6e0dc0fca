import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { LinkableRecord, QuickLinks } from './quickLinkEdits'
import type { RainbowRoadForm } from './rainbowRoadInput'
import type { StoredAlias } from './useQuickLinks'

// What the navigation opens of other features. Each becomes a lazy import as soon as it is there.

export const DiscoverModal = notBuiltYet('Discover')
export const NewPostContainer = lazyScreen(() => import('../composer/NewPostContainer'))
export const NewGroupScreen = notBuiltYet('New group')

interface SuggestedSearchProps {
  title: string
  addResult(record: LinkableRecord): void
  /** What is linked to already isn't offered. */
  suggestionsFilter: QuickLinks<StoredAlias>['quickLinks']
  filters: string[]
}
export const SuggestedSearch = notBuiltYet<SuggestedSearchProps>('Search')

interface RainbowRoadBuilderProps {
  title: string
  buttonText: string
  showPreview: boolean
  onSubmit(form: RainbowRoadForm): void
}
export const RainbowRoadBuilder = notBuiltYet<RainbowRoadBuilderProps>('New rainbow road')

export const GroupNavigation = lazyScreen(() => import('../group/switcher/GroupNavigation'))

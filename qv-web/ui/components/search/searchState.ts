import type { SearchScope, SearchType } from 'qv-core/graphql/generated/schemaTypes'

/** All types that can be searched, in display order. */
export const DEFAULT_SEARCH_FILTER: readonly SearchType[] = ['USER', 'GROUP', 'COLLECTION', 'POST', 'PROMPT', 'MESSAGE', 'COMMENT']

/** The group or card that the search is limited to. */
export interface CurrentSearchScope {
  title: string
  /** "Group", or the card's type. */
  type: string
  scope: SearchScope
}

export interface SearchState {
  query: string
  filter: readonly SearchType[]
  currentScope?: CurrentSearchScope
  isVisible: boolean
}

export const NO_SEARCH: SearchState = { query: '', filter: DEFAULT_SEARCH_FILTER, isVisible: false }

/** Limiting the search resets the filter. */
const filterWithin = ({ filter }: SearchState, scope?: CurrentSearchScope) => (scope ? DEFAULT_SEARCH_FILTER : filter)

export function createSearchActions(update: (change: (state: SearchState) => SearchState) => void) {
  const set = (change: (state: SearchState) => Partial<SearchState>) => update((state) => ({ ...state, ...change(state) }))
  return {
    /** Opens the search as it was left. If it is limited to a group or card, the filter is reset. */
    showSearch: () => set((state) => ({ isVisible: true, filter: filterWithin(state, state.currentScope) })),
    hideSearch: () => set(() => ({ isVisible: false })),
    setSearchQuery: (query: string) => set(() => ({ query })),
    setSearchFilter: (filter: SearchState['filter']) => set(() => ({ filter })),
    setCurrentScope: (currentScope?: CurrentSearchScope) => set((state) => ({ currentScope, filter: filterWithin(state, currentScope) })),
    resetSearch: () => update(() => NO_SEARCH),
  }
}

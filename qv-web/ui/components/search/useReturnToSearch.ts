import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { useSearchActions, useSearchState } from './SearchProvider'

/** Stored in the history entry from which the user follows a search result. */
export interface StoredSearch {
  /** The scroll position of the results in px. */
  searchedTo?: number
}

/** Reopens the search when the user goes back from a result. */
export function useReturnToSearch() {
  const { key, state } = useLocation()
  const navigationType = useNavigationType()
  const { query } = useSearchState()
  const { showSearch } = useSearchActions()
  const reopen = useEffectEvent(() => {
    if (navigationType === 'POP' && (state as StoredSearch | null)?.searchedTo !== undefined && query) showSearch()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once per history entry
  useEffect(() => {
    // Going back also closes open overlays. Reopen the search only after that.
    const timer = setTimeout(() => reopen())
    return () => clearTimeout(timer)
  }, [key])
}

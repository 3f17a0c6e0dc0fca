import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { useSearchActions, useSearchState } from './SearchProvider'

/** What the browser's history keeps of a search that was open over a page when somebody followed a hit. */
export interface StoredSearch {
  /** How far he had read. */
  searchedTo?: number
}

/** Whoever goes back from a hit finds the search where he left it. */
export function useReturnToSearch() {
  const { key, state } = useLocation()
  const arrival = useNavigationType()
  const { query } = useSearchState()
  const { showSearch } = useSearchActions()
  const reopen = useEffectEvent(() => {
    if (arrival === 'POP' && (state as StoredSearch | null)?.searchedTo !== undefined && query) showSearch()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each entry of the history
  useEffect(() => {
    // The step back that led here closes what is open until it is done.
    const timer = setTimeout(() => reopen())
    return () => clearTimeout(timer)
  }, [key])
}

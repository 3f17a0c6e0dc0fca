import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { useEffect, useMemo, useState } from 'react'
import { useSearchState } from './SearchProvider'

const PAGE_SIZE = 10
/** How long the user must have changed nothing before the search runs, in ms. */
const SEARCH_DELAY = 1500

/** The current search input, and the debounced one that is sent to the server. */
export function useSearchInput() {
  const { query, filter, currentScope } = useSearchState()
  const wanted = useMemo(
    (): SearchInput => ({
      text: query.trim(),
      limit: PAGE_SIZE,
      scopes: currentScope ? [currentScope.scope] : [],
      filters: [...filter],
    }),
    [query, filter, currentScope],
  )
  const [asked, setAsked] = useState(wanted)
  useEffect(() => {
    const timer = setTimeout(() => setAsked(wanted), wanted.text ? SEARCH_DELAY : 0)
    return () => clearTimeout(timer)
  }, [wanted])
  return { wanted, asked }
}

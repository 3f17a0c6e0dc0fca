import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { useEffect, useMemo, useState } from 'react'
import { useSearchState } from './SearchProvider'

const PAGE_SIZE = 10
/** The debounce delay, in ms. */
const SEARCH_DELAY = 1500

/** The current search input, and the debounced one that is sent to the server. */
export function useSearchInput() {
  const { query, filter, currentScope } = useSearchState()
  const input = useMemo(
    (): SearchInput => ({
      text: query.trim(),
      limit: PAGE_SIZE,
      scopes: currentScope ? [currentScope.scope] : [],
      filters: [...filter],
    }),
    [query, filter, currentScope],
  )
  const [debouncedInput, setDebouncedInput] = useState(input)
  useEffect(() => {
    const timer = setTimeout(() => setDebouncedInput(input), input.text ? SEARCH_DELAY : 0)
    return () => clearTimeout(timer)
  }, [input])
  return { input, debouncedInput }
}

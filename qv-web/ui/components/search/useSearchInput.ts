import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { useEffect, useMemo, useState } from 'react'
import { useSearchState } from './SearchProvider'

const PAGE_SIZE = 10
/** The server is asked when the person has changed nothing for so long. */
const SEARCH_DELAY = 1500

/** What the person is looking for, and what the server is asked. */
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

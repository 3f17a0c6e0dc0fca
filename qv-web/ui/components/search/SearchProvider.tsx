import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useState } from 'react'
import { createSearchActions, NO_SEARCH, type SearchState } from './searchState'

export const [useSearchState, SearchStateContext] = createCtx<SearchState>()
export const [useSearchActions, SearchActionsContext] = createCtx<ReturnType<typeof createSearchActions>>()

/** The global search. Any screen can open it, and it keeps its state until the user cancels it. */
export function SearchProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState(NO_SEARCH)
  const [actions] = useState(() => createSearchActions(setState))
  return (
    <SearchStateContext value={state}>
      <SearchActionsContext value={actions}>{children}</SearchActionsContext>
    </SearchStateContext>
  )
}

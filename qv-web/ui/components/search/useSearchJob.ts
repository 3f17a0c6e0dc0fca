import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { useLocation } from 'react-router'
import { usePagedList } from '../generic/PagedList'
import type { StoredSearch } from './useReturnToSearch'

/** The results of a search. Until they arrive, the previous results stay. */
export function useSearchJob(input: SearchInput) {
  const { state } = useLocation()
  const { queryResult, ...list } = usePagedList({
    query: RunSearchJob,
    variables: { input },
    skip: !input.text,
    isRestored: (state as StoredSearch | null)?.searchedTo !== undefined,
    getPage: ({ runSearchJob }) => runSearchJob?.results,
    getNextQuery: ({ cursor }) => ({ variables: { input: { ...input, cursor } } }),
  })
  return {
    ...list,
    hits: list.items ?? queryResult.previousData?.runSearchJob?.results?.results,
    isLoading: !list.items && !list.error,
  }
}

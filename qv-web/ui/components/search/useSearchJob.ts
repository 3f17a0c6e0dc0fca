import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'

/** The next hits are on their way before the person sees the end. */
const NEXT_PAGE_OFFSET = 300

/** The hits of a search. Until they come, those of the one before stay. */
export function useSearchJob(input: SearchInput) {
  const { setRef, queryResult } = useInfiniteScrollQuery({
    query: { query: RunSearchJob, options: { variables: { input }, skip: !input.text } },
    visibleOffset: NEXT_PAGE_OFFSET,
    customNextPage({ data, fetchMore }) {
      const { hasMore, cursor } = data?.runSearchJob?.results ?? {}
      if (hasMore) fetchMore({ variables: { input: { ...input, cursor } } }).catch(() => undefined)
    },
  })
  const { data, previousData, error, refetch } = queryResult
  return {
    page: (data ?? previousData)?.runSearchJob?.results,
    isLoading: !data && !error,
    error,
    refetch,
    /** Takes the element below the last hit. */
    setEnd: setRef,
  }
}

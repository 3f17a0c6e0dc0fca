import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import type { useQuery } from '@apollo/client/react'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

/** The next page comes before the reader is at the end. */
const AHEAD = 800

interface Page<Item> {
  results?: readonly Item[] | null
  hasMore?: boolean | null
  cursor?: string | null
}

interface PagedQuery<Data, Variables extends OperationVariables, Item> {
  query: TypedDocumentNode<Data, Variables>
  variables: Variables
  skip?: boolean
  getPage(data: Data): Page<Item> | null | undefined
  /** How the next page is asked for, where that takes more than the cursor. */
  getNext?(page: Page<Item>): Parameters<useQuery.Result<Data, Variables>['fetchMore']>[0]
}

/** A list that comes page by page; `PagedList` shows it. */
export function usePagedList<Data, Variables extends OperationVariables, Item>(wanted: PagedQuery<Data, Variables, Item>) {
  const { query, variables, skip, getPage, getNext = ({ cursor }) => ({ variables: { cursor } as never }) } = wanted
  const [pageError, setPageError] = useState<unknown>()
  const { queryResult, setRef, getNextPage } = useInfiniteScrollQuery<Data, Variables>({
    query: { query, options: { variables, skip } as never },
    visibleOffset: AHEAD,
    async customNextPage({ fetchMore }) {
      if (!page?.hasMore) return
      setPageError(undefined)
      await fetchMore(getNext(page)).catch(setPageError)
    },
  })
  const { data, loading, error, refetch } = queryResult
  const page = data ? getPage(data as Data) : undefined
  return {
    items: page?.results ?? undefined,
    hasMore: Boolean(page?.hasMore),
    isLoading: loading,
    // An answer without a list is none.
    error: error ?? (data && !page?.results && !loading ? new Error('No list') : undefined),
    pageError,
    setEnd: setRef,
    getNextPage,
    refetch,
  }
}

interface PagedListProps<Item> {
  list: Omit<ReturnType<typeof usePagedList>, 'items'> & { items?: readonly Item[] }
  /** Stands where there is nothing. */
  empty: ComponentProps<typeof EmptyState>
  /** Stands where a page is on its way. */
  skeleton?: ReactNode
  children(items: readonly Item[]): ReactNode
}

/** Shows a list from `usePagedList`: on its way, failed, empty, or as far as it has been read. */
export function PagedList<Item>({ list, empty, skeleton, children }: PagedListProps<Item>) {
  const { items, isLoading, error, refetch } = list
  if (!items?.length) {
    if (isLoading) return skeleton ?? <LoadingIndicator type="skeleton" />
    if (error) return <LoadFailure error={error} retry={refetch} />
    if (!items) return skeleton ?? <LoadingIndicator type="skeleton" />
    return <EmptyState type="nocontent" {...empty} />
  }
  return (
    <>
      {children(items)}
      {list.pageError ? (
        <LoadFailure error={list.pageError} retry={list.getNextPage} />
      ) : (
        list.hasMore && <div ref={list.setEnd}>{skeleton ?? <LoadingIndicator type="skeleton" count={1} />}</div>
      )}
    </>
  )
}

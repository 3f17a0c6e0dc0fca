import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { type ComponentProps, type ReactNode, useDeferredValue, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { ListLoader } from '../../dsc/feedback/ListLoader'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { IncompletePrintNotice } from './IncompletePrintNotice'

/** How far below the viewport the next page is fetched, in px. */
const PREFETCH_DISTANCE = 2000

/** The size of each further page of posts. Larger ones would cause a noticeable delay while scrolling. */
export const POSTS_PER_PAGE = 3

interface Page<Item> {
  results?: readonly Item[] | null
  hasMore?: boolean | null
  cursor?: string | null
}

interface PagedQuery<Data, Variables extends OperationVariables, Item> {
  query: TypedDocumentNode<Data, Variables>
  variables: NoInfer<Variables>
  skip?: boolean
  /** The user returns to a position in the list: show the cached pages instead of fetching the first one again. */
  isRestored?: boolean
  getPage(data: Data): Page<Item> | null | undefined
  /** The size of each further page, if the query takes a `limit`. */
  nextPageSize?: number
  /** How to fetch the next page, if that takes more than the cursor. */
  getNextQuery?(page: Page<Item>): {
    variables: Partial<NoInfer<Variables>>
    updateQuery?(previous: NoInfer<Data>, options: { fetchMoreResult: NoInfer<Data> }): NoInfer<Data>
  }
}

/** What `PagedList` shows: the result of `usePagedList`, or any list in the same form. */
export interface ListState<Item> {
  /** Undefined until the server has responded. */
  items?: readonly Item[]
  isLoading: boolean
  error?: unknown
  refetch(): unknown
  hasMore?: boolean
  /** Why the next page failed to load. */
  pageError?: unknown
  getNextPage?(): unknown
  /** A ref for the element after the last item. When it comes near the viewport, the next page is fetched. */
  endRef?(end: Element | null): void
}

/** A paginated list with infinite scroll for `PagedList`, with the `queryResult` for callers that need more. */
export function usePagedList<Data, Variables extends OperationVariables, Item>(options: PagedQuery<Data, Variables, Item>) {
  const { query, variables, skip, isRestored, getPage, nextPageSize } = options
  const { getNextQuery = ({ cursor }) => ({ variables: { cursor, ...(nextPageSize && { limit: nextPageSize }) } as never }) } = options
  const [pageError, setPageError] = useState<unknown>()
  const { queryResult, setRef, getNextPage } = useInfiniteScrollQuery<Data, Variables>({
    query: { query, options: { variables, skip, ...(isRestored && { fetchPolicy: 'cache-first' }) } as never },
    visibleOffset: PREFETCH_DISTANCE,
    /** Resolves to false if the next page failed to load. */
    async customNextPage({ fetchMore }): Promise<boolean> {
      if (!page?.hasMore) return true
      setPageError(undefined)
      return fetchMore(getNextQuery(page) as never).then(
        () => true,
        (error) => {
          setPageError(error)
          return false
        },
      )
    },
  })
  const { data, loading, error, refetch } = queryResult
  const page = data ? getPage(data as Data) : undefined
  return {
    items: page?.results ?? undefined,
    hasMore: Boolean(page?.hasMore),
    isLoading: loading,
    // A result without a list counts as an error.
    error: error ?? (data && !page?.results && !loading ? new Error('No list') : undefined),
    pageError,
    endRef: setRef,
    getNextPage,
    refetch,
    queryResult,
  }
}

interface PagedListProps<Item> {
  list: ListState<Item>
  /** Shown if the list is empty. */
  empty?: ComponentProps<typeof EmptyState>
  /** Shown while the first page is loading. */
  skeleton?: ReactNode
  /** Load the next page with a button, not on scroll. */
  hasMoreButton?: boolean
  children(items: readonly Item[]): ReactNode
}

/** Shows a list in any state: loading, failed, empty, or the pages loaded so far. */
export function PagedList<Item>({ list, empty, skeleton, hasMoreButton, children }: PagedListProps<Item>) {
  const { items, isLoading, error, refetch, hasMore } = list
  // The first page can be empty because its items are hidden from the viewer. The next pages may still have items.
  if (items?.length || (items && hasMore)) {
    return (
      <>
        <Items items={items}>{children}</Items>
        <ListEnd list={list} hasMoreButton={hasMoreButton} />
      </>
    )
  }
  if (error && !isLoading) return <LoadFailure error={error} retry={refetch} />
  if (!items || isLoading) return skeleton ?? <LoadingIndicator />
  return empty && <EmptyState type="nocontent" {...empty} />
}

/** Rendering new items is deferred, so that scrolling stays smooth. */
const Items = <Item,>({ items, children }: { items: readonly Item[]; children(items: readonly Item[]): ReactNode }) =>
  children(useDeferredValue(items))

type ListEndProps = Pick<PagedListProps<unknown>, 'list' | 'hasMoreButton'>

export function ListEnd(props: ListEndProps) {
  if (!props.list.hasMore) return null
  return (
    <>
      <IncompletePrintNotice />
      <NextPage {...props} />
    </>
  )
}

/** Loads the next page, or shows why it failed. */
function NextPage({ list, hasMoreButton }: ListEndProps) {
  const { t } = useTranslation()
  const { isLoading, pageError, getNextPage = () => undefined, endRef } = list
  if (pageError) return <LoadFailure error={pageError} retry={getNextPage} />
  if (hasMoreButton) {
    return (
      <Button variant="secondary" loading={isLoading} onClick={getNextPage}>
        {t('common:global.actions.feed.view_more', 'View more')}
      </Button>
    )
  }
  return (
    <div ref={endRef}>
      <ListLoader />
    </div>
  )
}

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

/** The next page comes before the reader is at the end. */
const PREFETCH_DISTANCE = 2000

/** How many posts come with each further page. More at once would be felt by whoever scrolls. */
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
  /** Somebody comes back to a place in the list: it is shown as far as it was read, and begins no new first page. */
  isRestored?: boolean
  getPage(data: Data): Page<Item> | null | undefined
  /** How many come with each further page, where the query knows a limit. */
  nextPageSize?: number
  /** How the next page is asked for, where that takes more than the cursor. */
  getNextQuery?(page: Page<Item>): {
    variables: Partial<NoInfer<Variables>>
    updateQuery?(previous: NoInfer<Data>, options: { fetchMoreResult: NoInfer<Data> }): NoInfer<Data>
  }
}

/** What `PagedList` shows: a list from `usePagedList`, or any other in the same words. */
export interface ListState<Item> {
  /** Absent until the server has given them. */
  items?: readonly Item[]
  isLoading: boolean
  error?: unknown
  refetch(): unknown
  hasMore?: boolean
  /** Why the next page didn't come. */
  pageError?: unknown
  getNextPage?(): unknown
  /** Takes the element behind the last item: when it comes near, the next page is asked for. */
  endRef?(end: Element | null): void
}

/** A list that comes page by page. `queryResult` is for those who do more with it than show it. */
export function usePagedList<Data, Variables extends OperationVariables, Item>(wanted: PagedQuery<Data, Variables, Item>) {
  const { query, variables, skip, isRestored, getPage, nextPageSize } = wanted
  const { getNextQuery = ({ cursor }) => ({ variables: { cursor, ...(nextPageSize && { limit: nextPageSize }) } as never }) } = wanted
  const [pageError, setPageError] = useState<unknown>()
  const { queryResult, setRef, getNextPage } = useInfiniteScrollQuery<Data, Variables>({
    query: { query, options: { variables, skip, ...(isRestored && { fetchPolicy: 'cache-first' }) } as never },
    visibleOffset: PREFETCH_DISTANCE,
    /** Tells whether the next page came, or there is none. */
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
    // An answer without a list is none.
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
  /** Stands where there is nothing. */
  empty?: ComponentProps<typeof EmptyState>
  /** Stands while the first page is on its way. */
  skeleton?: ReactNode
  /** The next page comes when somebody asks for it, not while he scrolls. */
  hasMoreButton?: boolean
  children(items: readonly Item[]): ReactNode
}

/** Shows a list: on its way, failed, empty, or as far as it has been read. */
export function PagedList<Item>({ list, empty, skeleton, hasMoreButton, children }: PagedListProps<Item>) {
  const { items, isLoading, error, refetch, hasMore } = list
  // Of a first page nothing may be left to show.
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

/** What a further page brings is drawn while the person scrolls on. */
const Items = <Item,>({ items, children }: { items: readonly Item[]; children(items: readonly Item[]): ReactNode }) =>
  children(useDeferredValue(items))

type ListEndProps = Pick<PagedListProps<unknown>, 'list' | 'hasMoreButton'>

/** What follows the last item. */
export function ListEnd(props: ListEndProps) {
  if (!props.list.hasMore) return null
  return (
    <>
      <IncompletePrintNotice />
      <NextPage {...props} />
    </>
  )
}

/** The next page, or why it didn't come. */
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

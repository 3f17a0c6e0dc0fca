import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'

/** The next page comes before the reader is at the end. */
const AHEAD = 800

interface PagedListProps<Data, Variables extends OperationVariables, Item> {
  query: TypedDocumentNode<Data, Variables>
  variables: Variables
  getPage(data: Data): { results?: Item[] | null; hasMore: boolean } | null | undefined
  /** Stands where there is nothing. */
  empty: { declaration: string; instruction?: string }
  children(items: Item[]): ReactNode
}

/** One of a profile's lists, which grows while it is read. */
export function PagedList<Data, Variables extends OperationVariables, Item>(props: PagedListProps<Data, Variables, Item>) {
  const { query, variables, getPage, empty, children } = props
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const { setRef, queryResult } = useInfiniteScrollQuery({
    query: { query, options: { variables, fetchPolicy: 'cache-and-network', nextFetchPolicy: 'cache-first' } as never },
    visibleOffset: AHEAD,
  })
  const { data, loading } = queryResult
  const page = data && getPage(data)
  const items = page?.results
  if (!items?.length && loading) return <LoadingIndicator type="skeleton" />
  if (!items)
    return (
      <EmptyState
        type="error"
        declaration={t('declaration', "Something isn't right here")}
        instruction={t('generic.instruction', 'This list could not be loaded. Please try again in a moment.')}
      />
    )
  if (items.length === 0) return <EmptyState type="nocontent" {...empty} />
  return (
    <>
      {children(items)}
      {page?.hasMore && (
        <div ref={setRef}>
          <LoadingIndicator type="skeleton" count={1} />
        </div>
      )}
    </>
  )
}

import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { PagedNewsfeed } from './PagedNewsfeed'

/** Everything, the newest first. */
export function RecentFeed() {
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: { query: PaginatedNewsFeed },
    visibleOffset: 800,
  })
  const page = queryResult.data?.paginatedNewsFeed
  return <PagedNewsfeed cards={page?.results} error={queryResult.error} hasMore={page?.hasMore} endRef={setRef} />
}

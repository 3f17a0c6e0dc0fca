import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { POSTS_PER_PAGE, usePagedList } from '../../components/generic/PagedList'
import { NewsButton } from './NewsButton'
import { PagedNewsfeed } from './PagedNewsfeed'
import { usePendingNews } from './usePendingNews'

/** All posts, newest first. */
export function RecentFeed() {
  const news = usePagedList({
    query: PaginatedNewsFeed,
    variables: {},
    getPage: ({ paginatedNewsFeed }) => paginatedNewsFeed,
    nextPageSize: POSTS_PER_PAGE,
  })
  const { shown, waiting, show } = usePendingNews(news.items, news.isLoading)
  return (
    <>
      <NewsButton count={waiting} show={show} />
      <PagedNewsfeed news={{ ...news, items: shown }} />
    </>
  )
}

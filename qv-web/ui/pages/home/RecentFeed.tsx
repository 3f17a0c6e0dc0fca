import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { FURTHER_POSTS, usePagedList } from '../../components/generic/PagedList'
import { NewsButton } from './NewsButton'
import { PagedNewsfeed } from './PagedNewsfeed'
import { useHeldNews } from './useHeldNews'

/** Everything, the newest first. */
export function RecentFeed() {
  const news = usePagedList({
    query: PaginatedNewsFeed,
    variables: {},
    getPage: ({ paginatedNewsFeed }) => paginatedNewsFeed,
    further: FURTHER_POSTS,
  })
  const { shown, waiting, show } = useHeldNews(news.items, news.isLoading)
  return (
    <>
      <NewsButton count={waiting} show={show} />
      <PagedNewsfeed news={{ ...news, items: shown }} />
    </>
  )
}

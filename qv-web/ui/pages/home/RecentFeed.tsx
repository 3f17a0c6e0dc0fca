import { PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { usePagedList } from '../../components/generic/PagedList'
import { PagedNewsfeed } from './PagedNewsfeed'

/** Everything, the newest first. */
export function RecentFeed() {
  const news = usePagedList({ query: PaginatedNewsFeed, variables: {}, getPage: ({ paginatedNewsFeed }) => paginatedNewsFeed })
  return <PagedNewsfeed news={news} />
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useEffectEvent } from 'react'
import { useEngagementSamplingContext } from '../../components/feed/EngagementSamplingProvider'
import { PagedNewsfeed } from './PagedNewsfeed'

/** Cards that are recommended to the user. */
export function ForYouFeed() {
  const { currentUser } = useCurrentUser()
  const { sampledCards, hasMoreResults, setRef, isLoadingNews, refetchNews, ...list } = useEngagementSamplingContext()

  // Fetch new cards when the user returns to this feed.
  const refetchOnReturn = useEffectEvent(() => {
    if (currentUser && !isLoadingNews) refetchNews()
  })
  useEffect(() => refetchOnReturn(), [])

  const news = { ...list, items: sampledCards ?? undefined, hasMore: hasMoreResults, endRef: setRef }
  return <PagedNewsfeed news={news} />
}

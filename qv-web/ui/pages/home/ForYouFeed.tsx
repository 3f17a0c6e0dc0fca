import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useEffectEvent } from 'react'
import { useEngagementSamplingContext } from '../../components/feed/EngagementSamplingProvider'
import { PagedNewsfeed } from './PagedNewsfeed'

/** Cards that were picked for the person. */
export function ForYouFeed() {
  const { currentUser } = useCurrentUser()
  const { sampledCards, hasMoreResults, setRef, isLoadingNews, refetchNews, ...list } = useEngagementSamplingContext()

  // Whoever comes back wants to see what is new since.
  const renewNews = useEffectEvent(() => {
    if (currentUser && !isLoadingNews) refetchNews()
  })
  useEffect(() => renewNews(), [])

  const picked = { ...list, items: sampledCards ?? undefined, hasMore: hasMoreResults, endRef: setRef }
  return <PagedNewsfeed news={picked} />
}

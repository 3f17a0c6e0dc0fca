import { NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useMyGroupsFreshCountsQuery, useMyGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent } from 'react'

const PAGE_SIZE = 30
/** How far before the end of the list the next page is loaded, in px. */
const NEXT_PAGE_OFFSET = 600

interface GroupListOptions {
  searchQuery: string
  sortType: string
  /** Only public groups in which the user is an admin have analytics. */
  isForAnalytics: boolean
  isOpen: boolean
}

/** The user's groups, refetched whenever the list is opened. */
export function useMyGroups({ searchQuery, sortType, isForAnalytics, isOpen }: GroupListOptions) {
  const { currentUser } = useCurrentUser()
  const filters = { searchQuery, sortType, ...(isForAnalytics && { role: ['owners'], protectionLevel: [ViewPermission.Public] }) }
  const { data, previousData, loading, error, networkStatus, refetch, fetchMore } = useMyGroupsQuery({
    variables: { limit: PAGE_SIZE, ...filters },
    notifyOnNetworkStatusChange: true,
  })
  const page = data?.myGroups
  // Counting new posts takes longer than listing groups, so it is a separate query that only runs while the list is open.
  const counts = useMyGroupsFreshCountsQuery({
    variables: { limit: Math.max(PAGE_SIZE, page?.results?.length ?? 0), ...filters },
    skip: !isOpen,
    fetchPolicy: 'no-cache',
  })
  const ownGroups = currentUser?.groups?.results ?? []
  // Until a search has returned, the previous groups are shown. The list for analytics stays empty, because not all groups have analytics.
  const firstGroups = isForAnalytics ? [] : (previousData?.myGroups?.results ?? ownGroups)

  const update = useEffectEvent(() => {
    if (!loading) refetch().catch(() => undefined)
  })
  useEffect(() => {
    if (isOpen) update()
  }, [isOpen])

  return {
    groups: ownGroups.length > 0 ? (page?.results ?? firstGroups) : [],
    // Each new page of groups refetches all counts. Meanwhile, the previous counts are shown.
    freshCounts: new Map(
      (counts.data ?? counts.previousData)?.myGroups?.results?.map(({ _id, currentUserFreshCount }) => [_id, currentUserFreshCount]),
    ),
    loading,
    error,
    refetch,
    /** Call this while the list is scrolled. */
    loadMoreNearEnd({ scrollHeight, scrollTop, clientHeight }: Element) {
      const isNearEnd = scrollHeight - NEXT_PAGE_OFFSET <= scrollTop + clientHeight
      if (!isNearEnd || !page?.hasMore || networkStatus === NetworkStatus.fetchMore) return
      fetchMore({ variables: { cursor: page.cursor } }).catch(() => undefined)
    },
  }
}

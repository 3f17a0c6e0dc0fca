import { NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useMyGroupsFreshCountsQuery, useMyGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent } from 'react'

const PAGE_SIZE = 30
/** How many pixels before the end of the list the next page is asked for. */
const NEXT_PAGE_OFFSET = 600

interface GroupListOptions {
  searchQuery: string
  sortType: string
  /** Only public groups that the person looks after have numbers to show. */
  isForAnalytics: boolean
  isOpen: boolean
}

/** The person's groups, asked for again whenever the list is opened. */
export function useMyGroups({ searchQuery, sortType, isForAnalytics, isOpen }: GroupListOptions) {
  const { currentUser } = useCurrentUser()
  const wanted = { searchQuery, sortType, ...(isForAnalytics && { role: ['owners'], protectionLevel: [ViewPermission.Public] }) }
  const { data, previousData, loading, error, networkStatus, refetch, fetchMore } = useMyGroupsQuery({
    variables: { limit: PAGE_SIZE, ...wanted },
    notifyOnNetworkStatusChange: true,
  })
  const page = data?.myGroups
  // To count takes the server longer than to list, so it does that only for who looks.
  const counts = useMyGroupsFreshCountsQuery({
    variables: { limit: Math.max(PAGE_SIZE, page?.results?.length ?? 0), ...wanted },
    skip: !isOpen,
    fetchPolicy: 'no-cache',
  })
  const ownGroups = currentUser?.groups?.results ?? []
  // What is listed stays until a search is answered. Not all of them have numbers.
  const firstGroups = isForAnalytics ? [] : (previousData?.myGroups?.results ?? ownGroups)

  const update = useEffectEvent(() => {
    if (!loading) refetch().catch(() => undefined)
  })
  useEffect(() => {
    if (isOpen) update()
  }, [isOpen])

  return {
    groups: ownGroups.length > 0 ? (page?.results ?? firstGroups) : [],
    // With each page they are counted again: until then those that are known stay.
    freshCounts: new Map(
      (counts.data ?? counts.previousData)?.myGroups?.results?.map(({ _id, currentUserFreshCount }) => [_id, currentUserFreshCount]),
    ),
    loading,
    error,
    refetch,
    /** To be called while the list is scrolled. */
    loadMoreNearEnd({ scrollHeight, scrollTop, clientHeight }: Element) {
      const isNearEnd = scrollHeight - NEXT_PAGE_OFFSET <= scrollTop + clientHeight
      if (!isNearEnd || !page?.hasMore || networkStatus === NetworkStatus.fetchMore) return
      fetchMore({ variables: { cursor: page.cursor } }).catch(() => undefined)
    },
  }
}

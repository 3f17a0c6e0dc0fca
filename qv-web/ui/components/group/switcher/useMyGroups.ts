import { NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useMyGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent } from 'react'

const PAGE_SIZE = 30
/** How many pixels before the end of the list the next page is asked for. */
const NEXT_PAGE_OFFSET = 600

interface Wish {
  searchQuery: string
  sortType: string
  /** Only public groups that the person looks after have numbers to show. */
  isForAnalytics: boolean
  isOpen: boolean
}

/** The person's groups, asked for again whenever the list is opened. */
export function useMyGroups({ searchQuery, sortType, isForAnalytics, isOpen }: Wish) {
  const { currentUser } = useCurrentUser()
  const { data, loading, error, networkStatus, refetch, fetchMore } = useMyGroupsQuery({
    variables: {
      limit: PAGE_SIZE,
      searchQuery,
      sortType,
      ...(isForAnalytics && { role: ['owners'], protectionLevel: [ViewPermission.Public] }),
    },

    notifyOnNetworkStatusChange: true,
  })
  const page = data?.myGroups
  const ownGroups = currentUser?.groups?.results ?? []

  const update = useEffectEvent(() => {
    if (!loading) refetch().catch(() => undefined)
  })
  useEffect(() => {
    if (isOpen) update()
  }, [isOpen])

  return {
    groups: ownGroups.length > 0 ? (page?.results ?? ownGroups) : [],
    loading,
    error,
    refetch,
    /** To be called while the list is scrolled. */
    loadNear({ scrollHeight, scrollTop, clientHeight }: Element) {
      const isNearEnd = scrollHeight - NEXT_PAGE_OFFSET <= scrollTop + clientHeight
      if (!isNearEnd || !page?.hasMore || networkStatus === NetworkStatus.fetchMore) return
      fetchMore({ variables: { cursor: page.cursor } }).catch(() => undefined)
    },
  }
}

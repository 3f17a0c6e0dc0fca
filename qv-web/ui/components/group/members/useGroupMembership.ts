import { GroupMembership } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { joinMembershipPage, type PagedList } from './joinMembershipPage'

const PAGE_SIZE = 10

/** The people of a group, page by page. `list` is the one on screen, whose end the returned ref takes. */
export function useGroupMembership(groupId: string, list: PagedList) {
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: GroupMembership,
      options: {
        variables: { _id: groupId, membersLimit: PAGE_SIZE, ownersLimit: PAGE_SIZE },
      },
    },
    customNextPage({ data, fetchMore }) {
      const page = data?.groupById?.[list]
      if (!page?.hasMore) return
      fetchMore({
        variables: { [`${list}Cursor`]: page.cursor },
        updateQuery: (known, { fetchMoreResult }) => joinMembershipPage(known, fetchMoreResult, list),
      }).catch(() => undefined)
    },
  })
  const { data, loading, error, refetch } = queryResult
  const membership = data?.groupById ?? undefined
  // A failure leaves the lists as they are.
  const refresh = () => void refetch().catch(() => undefined)

  useOnUpdatedGroupMembershipSubscription({
    variables: { groupId },
    ignoreResults: true,
    onData() {
      // The count follows by itself. Whoever has scrolled on keeps his place in the lists.
      const isAtBeginning = [membership?.members, membership?.owners].every((page) => (page?.results?.length ?? 0) <= PAGE_SIZE)
      if (isAtBeginning) refresh()
    },
  })
  return { membership, loading, error, refresh, setRef }
}

import { GroupMembership, type GroupMembershipQueryVariables } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { getUnfinishedList, type MembershipChange, mergeMembership } from './membershipPages'
import type { MemberTab } from './memberTabs'

const PAGE_SIZE = 20
const NEXT_PAGE_SIZE = 15
/** How far before the end of the list the next page is loaded, in px. */
const PREFETCH_DISTANCE = 5000

/** The people of a group, page by page. The returned ref is for the end of the list in `tab`. */
export function useGroupMembership(groupId: string, tab: MemberTab) {
  const variables: GroupMembershipQueryVariables = { _id: groupId, membersLimit: PAGE_SIZE, ownersLimit: PAGE_SIZE }
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: { query: GroupMembership, options: { variables } },
    visibleOffset: PREFETCH_DISTANCE,
    async customNextPage({ data, fetchMore }) {
      const list = getUnfinishedList(data?.groupById, tab)
      if (!list) return
      await fetchMore({
        variables: {
          [`${list}Cursor`]: data?.groupById?.[list]?.cursor,
          [`${list}Limit`]: NEXT_PAGE_SIZE,
          withOwners: list === 'owners',
          withMembers: list === 'members',
        },
      }).catch(() => undefined)
    },
  })
  const { data, loading, error, refetch, fetchMore } = queryResult
  const membership = data?.groupById ?? undefined
  const reload = () => void refetch().catch(() => undefined)

  /** Refetches after a change, but keeps the loaded pages. */
  const refresh = (move?: MembershipChange) =>
    void fetchMore({
      variables: { membersLimit: 1, ownersLimit: 1 },
      updateQuery: (loaded, { fetchMoreResult }) => mergeMembership(loaded, fetchMoreResult, move),
    }).catch(() => undefined)

  useOnUpdatedGroupMembershipSubscription({
    variables: { groupId },
    ignoreResults: true,
    onData() {
      const isAtBeginning = [membership?.members, membership?.owners].every((page) => (page?.results?.length ?? 0) <= PAGE_SIZE)
      if (isAtBeginning) reload()
      else refresh()
    },
  })
  return { membership, loading, error, reload, refresh, setRef }
}

import { GroupMembership } from 'qv-core/graphql/user/generated/queries'
import { useOnUpdatedGroupMembershipSubscription } from 'qv-core/graphql/user/generated/subscriptions'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useGroupNews } from '../useGroupNews'
import { joinMembershipPage, type PagedList } from './joinMembershipPage'

const PAGE_SIZE = 10

/** The people of a group, page by page. `list` is the one on screen, whose end the returned ref takes. */
export function useGroupMembership(groupId: string, list: PagedList) {
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: GroupMembership,
      options: {
        variables: { _id: groupId, membersLimit: PAGE_SIZE, ownersLimit: PAGE_SIZE },
        fetchPolicy: 'cache-and-network',
        nextFetchPolicy: 'cache-first',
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
  const { data, loading, refetch } = queryResult

  // The count follows every change, the lists those that the viewer is told about.
  useOnUpdatedGroupMembershipSubscription({ variables: { groupId }, ignoreResults: true })
  useGroupNews(groupId, refetch)

  return { membership: data?.groupById ?? undefined, loading, refetch, setRef }
}

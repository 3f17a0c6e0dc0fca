import { appendNew } from 'qv-core/client/listUpdates'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { useState } from 'react'
import { usePagedList } from '../generic/PagedList'
import { useNotifications } from './useNotifications'

const PAGE_SIZE = 30
/** Larger pages would cause a noticeable delay while scrolling. */
const NEXT_PAGE_SIZE = 10

export function usePagedNotifications() {
  // The list's length when the server had no more notifications. A reload shortens the list, and then further pages can be loaded again.
  const [totalLength, setTotalLength] = useState(Number.POSITIVE_INFINITY)
  const list = usePagedList({
    query: GetNotificationsForLoggedInUser,
    variables: { limit: PAGE_SIZE, offset: 0 },
    getPage: ({ notificationsForLoggedInUser: results }) => ({
      results,
      hasMore: Boolean(results && results.length >= PAGE_SIZE && results.length < totalLength),
    }),
    getNextQuery: ({ results }) => ({
      variables: { limit: NEXT_PAGE_SIZE, offset: results?.length },
      updateQuery(previous, { fetchMoreResult }) {
        const next = fetchMoreResult.notificationsForLoggedInUser ?? []
        const notificationsForLoggedInUser = appendNew(previous.notificationsForLoggedInUser, next)
        if (next.length < NEXT_PAGE_SIZE) setTotalLength(notificationsForLoggedInUser.length)
        return { ...previous, notificationsForLoggedInUser }
      },
    }),
  })
  return { ...useNotifications(list.queryResult), list }
}

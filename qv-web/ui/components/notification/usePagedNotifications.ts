import { putLast } from 'qv-core/client/listUpdates'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { useState } from 'react'
import { usePagedList } from '../generic/PagedList'
import { useNotifications } from './useNotifications'

const PAGE = 30
/** More at once would be felt by whoever scrolls. */
const FURTHER = 10

/** All notifications, a page at a time. */
export function usePagedNotifications() {
  // How long the list was when the server had no more. After a reload it is shorter, and grows again.
  const [wholeLength, setWholeLength] = useState(Number.POSITIVE_INFINITY)
  const list = usePagedList({
    query: GetNotificationsForLoggedInUser,
    variables: { limit: PAGE, offset: 0 },
    getPage: ({ notificationsForLoggedInUser: results }) => ({
      results,
      hasMore: Boolean(results && results.length >= PAGE && results.length < wholeLength),
    }),
    getNext: ({ results }) => ({
      variables: { limit: FURTHER, offset: results?.length },
      updateQuery(previous, { fetchMoreResult }) {
        const next = fetchMoreResult.notificationsForLoggedInUser ?? []
        const notificationsForLoggedInUser = putLast(previous.notificationsForLoggedInUser, next)
        if (next.length < FURTHER) setWholeLength(notificationsForLoggedInUser.length)
        return { ...previous, notificationsForLoggedInUser }
      },
    }),
  })
  return { ...useNotifications(list.queryResult), list }
}

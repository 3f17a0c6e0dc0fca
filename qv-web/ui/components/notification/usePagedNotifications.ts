import { putLast } from 'qv-core/client/listUpdates'
import {
  GetNotificationsForLoggedInUser,
  type GetNotificationsForLoggedInUserQuery,
  type GetNotificationsForLoggedInUserQueryVariables,
} from 'qv-core/graphql/notification/generated/queries'
import { logger } from 'qv-core/services/logger'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useState } from 'react'
import { useNotifications } from './useNotifications'

const log = logger('usePagedNotifications')

const PAGE = 30

/** All notifications, a page at a time. `setRef` takes the last row. */
export function usePagedNotifications() {
  // How long the list was when the server had no more. After a reload it is shorter, and grows again.
  const [wholeLength, setWholeLength] = useState(Number.POSITIVE_INFINITY)
  const { queryResult, setRef } = useInfiniteScrollQuery<
    GetNotificationsForLoggedInUserQuery,
    GetNotificationsForLoggedInUserQueryVariables
  >({
    query: {
      query: GetNotificationsForLoggedInUser,
      options: { variables: { limit: PAGE, offset: 0 } },
    },
    visibleOffset: 500,
    async customNextPage({ data, fetchMore }) {
      const offset = data?.notificationsForLoggedInUser?.length ?? 0
      if (offset >= wholeLength) return
      try {
        const next = await fetchMore({
          variables: { limit: PAGE, offset },
          updateQuery: (previous, { fetchMoreResult }) => ({
            notificationsForLoggedInUser: putLast(
              previous.notificationsForLoggedInUser,
              fetchMoreResult.notificationsForLoggedInUser ?? [],
            ),
          }),
        })
        const count = next.data?.notificationsForLoggedInUser?.length ?? 0
        if (count < PAGE) setWholeLength(offset + count)
      } catch (error) {
        log.error(error)
      }
    },
  })
  return { ...useNotifications(queryResult), setRef }
}

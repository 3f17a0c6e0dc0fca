import { useCurrentUser } from 'qv-core/client/currentUser'
import { prependReference, referenceTo } from 'qv-core/client/listUpdates'
import { useReconnection } from 'qv-core/client/reconnection'
import { useMarkNotificationsReadMutation } from 'qv-core/graphql/notification/generated/mutations'
import type {
  GetNotificationsForLoggedInUserQuery,
  useGetNotificationsForLoggedInUserQuery,
} from 'qv-core/graphql/notification/generated/queries'
import { useOnNotificationAddedSubscription } from 'qv-core/graphql/notification/generated/subscriptions'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { useAppResume } from 'qv-core/services/useAppResume'
import { isSilenced } from 'qv-core/utilities/notificationLevel'
import { useCallback, useEffect } from 'react'

export type Notification = NonNullable<GetNotificationsForLoggedInUserQuery['notificationsForLoggedInUser']>[number]

type NotificationsQuery = ReturnType<typeof useGetNotificationsForLoggedInUserQuery>

export const isUnread = ({ currentUserReadCount }: Notification) => (currentUserReadCount ?? 0) <= 0

/** The notifications of a running query. New ones are added at the front as they arrive. */
export function useNotifications({ data, loading, error, refetch, client }: NotificationsQuery) {
  const { currentUser } = useCurrentUser()
  const [markRead] = useMarkNotificationsReadMutation()
  useAppResume(refetch)
  useReconnection(refetch)

  const userId = currentUser?._id
  // Subscribe before the list has loaded, or notifications that arrive in between would be counted but never shown.
  useOnNotificationAddedSubscription({
    variables: { userId: userId ?? '' },
    skip: !userId,
    ignoreResults: true,
    onData({ client: { cache }, data }) {
      const added = data.data?.notificationAdded
      if (added)
        cache.modify({ fields: { notificationsForLoggedInUser: (list) => prependReference(list, referenceTo(cache, added)) as never } })
    },
  })

  useEffect(() => {
    if (data) pushUtilities.refreshBadge(client, userId)
  }, [data, client, userId])

  const notifications = data?.notificationsForLoggedInUser ?? []
  return {
    notifications,
    /** Counts all notifications, not only the loaded ones. */
    unreadCount: data?.unreadNotificationCount ?? 0,
    loading,
    error,
    refetch,

    /** Whether the user has muted this type of notification for this target. */
    snoozed: ({ eventDetails }: Notification) =>
      isSilenced(currentUser?.notificationSettings, eventDetails?.action, eventDetails?.target?.id),

    /** Without ids, marks all as read. The result updates every list in the cache. */
    markNotificationsRead: useCallback((read?: string[]) => markRead({ variables: { read } }), [markRead]),
  }
}
export type Notifications = ReturnType<typeof useNotifications>

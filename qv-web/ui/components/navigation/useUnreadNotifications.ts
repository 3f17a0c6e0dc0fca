import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetNotificationsForLoggedInUserQuery } from 'qv-core/graphql/notification/generated/queries'
import { useAppResume } from 'qv-core/services/useAppResume'

/** The number of unread notifications. */
export function useUnreadNotifications() {
  const { currentUser } = useCurrentUser()
  const { data, refetch } = useGetNotificationsForLoggedInUserQuery({ skip: !currentUser })
  useAppResume(refetch)
  return data?.unreadNotificationCount ?? 0
}

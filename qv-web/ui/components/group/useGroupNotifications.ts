import { useCurrentUser } from 'qv-core/client/currentUser'
import { useOnNotificationAddedSubscription } from 'qv-core/graphql/notification/generated/subscriptions'

/** Calls `onNotification` when the viewer gets a notification about the group, such as an approval or a request to join. */
export function useGroupNotifications(groupId: string, onNotification: () => unknown) {
  const { currentUser } = useCurrentUser()
  useOnNotificationAddedSubscription({
    variables: { userId: currentUser?._id ?? '' },
    skip: !currentUser,
    ignoreResults: true,
    onData({ data: { data } }) {
      if (data?.notificationAdded?.eventDetails?.target?.id === groupId) onNotification()
    },
  })
}

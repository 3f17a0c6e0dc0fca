import { useCurrentUser } from 'qv-core/client/currentUser'
import { useOnNotificationAddedSubscription } from 'qv-core/graphql/notification/generated/subscriptions'

/** Calls back when the viewer is told something about a group: that he was let in, for one, or that somebody knocks. */
export function useGroupNotifications(groupId: string, onNews: () => unknown) {
  const { currentUser } = useCurrentUser()
  useOnNotificationAddedSubscription({
    variables: { userId: currentUser?._id ?? '' },
    skip: !currentUser,
    ignoreResults: true,
    onData({ data: { data } }) {
      if (data?.notificationAdded?.eventDetails?.target?.id === groupId) onNews()
    },
  })
}

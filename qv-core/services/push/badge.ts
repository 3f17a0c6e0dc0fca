import type { ApolloClient } from '@apollo/client'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { isNativePlatform, shellPlugins } from 'qv-core/services/phoneShell'
import { UNREAD_THREADS } from 'qv-core/utilities/constants/unreadThreads'
import { pushLog } from './pushLog'

// The badge on the phone app's icon. It counts unread notifications and conversations from the lists that the navigation has loaded.

async function withBadge(change: (badge: NonNullable<ReturnType<typeof shellPlugins>['Badge']>) => Promise<unknown>, logMessage: string) {
  const { Badge } = shellPlugins()
  if (!Badge || !(await Badge.isSupported()).isSupported) return
  await change(Badge)
  pushLog.info(logMessage)
}

export const incrementBadge = () => withBadge((badge) => badge.increase(), 'Badge incremented')
export const clearBadge = () => withBadge((badge) => badge.set({ count: 0 }), 'Badge cleared')
export const updateBadge = (count: number) => withBadge((badge) => badge.set({ count }), `Badge count set to ${count}`)

/** The number of unread notifications. */
export const mapReduceUserNotifications = (client: ApolloClient): number =>
  client.readQuery({ query: GetNotificationsForLoggedInUser })?.unreadNotificationCount ?? 0

/** The number of conversations with unread messages. */
export function mapReduceUserMessageThreads(client: ApolloClient, userId: string): number {
  const variables = { userId, ...UNREAD_THREADS }
  const threads = client.readQuery({ query: GetUserMessageThreads, variables })?.getUserMessageThreads?.threads ?? []
  return threads.filter(({ participants }) =>
    participants?.some(({ user, hasUnreadMessages }) => user?._id === userId && hasUnreadMessages),
  ).length
}

/** Updates the badge. Resolves to false in a browser, or if the update fails. */
export async function refreshBadge(client?: ApolloClient, userId?: string): Promise<boolean> {
  if (!client || !userId || !isNativePlatform()) return false
  try {
    await updateBadge(mapReduceUserMessageThreads(client, userId) + mapReduceUserNotifications(client))
    return true
  } catch (error) {
    pushLog.error('Updating the badge failed', error)
    return false
  }
}

import type { ApolloClient } from '@apollo/client'
import { MarkNotificationsRead } from 'qv-core/graphql/notification/generated/mutations'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { type PushData, shellPlugins } from 'qv-core/services/phoneShell'
import type { To } from 'react-router'
import { incrementBadge } from './badge'
import { notificationDestination } from './notificationDestination'
import { pushLog } from './pushLog'
import { syncToken } from './syncToken'

export type Navigate = (to: To) => void

/** Asks for permission and registers the phone. Its token arrives with the `registration` event. */
export async function syncPushToken() {
  const { PushNotifications } = shellPlugins()
  if (!PushNotifications) return
  try {
    const { receive } = await PushNotifications.requestPermissions()
    if (receive !== 'granted') return pushLog.error('Permissions denied for Firebase messaging')
    await PushNotifications.register()
    pushLog.info('Push messaging is allowed!')
  } catch (error) {
    pushLog.error('Request Permission Failed', error)
  }
}

export const markNotificationRead = (id: string, client: ApolloClient) =>
  client.mutate({ mutation: MarkNotificationsRead, variables: { read: [id] }, refetchQueries: [GetNotificationsForLoggedInUser] })

export const refetchUserNotifications = (client: ApolloClient) =>
  client.query({ query: GetNotificationsForLoggedInUser, fetchPolicy: 'network-only' })

/** Handles the registration of the phone, and push notifications that arrive or are tapped. */
export async function addNativeListeners(navigate: Navigate, client: ApolloClient) {
  const { PushNotifications, FCM } = shellPlugins()
  if (!PushNotifications) return
  // Otherwise each event would be handled twice after a remount.
  await PushNotifications.removeAllListeners()

  PushNotifications.addListener('registration', async () => {
    try {
      const device = await FCM?.getToken()
      if (device) await syncToken(client, device.token)
    } catch (error) {
      pushLog.error('Token error', error)
    }
  })
  PushNotifications.addListener('registrationError', (error) => window.alert(`Error on registration: ${JSON.stringify(error)}`))
  PushNotifications.addListener('pushNotificationReceived', ({ data }) => {
    pushLog.info(`New foreground FCM message: ${data?.id}`)
    refetchUserNotifications(client).catch((error) => pushLog.error('Refetching the notifications failed', error))
    incrementBadge()
  })
  PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => openMessage(notification.data, navigate, client))
}

function openMessage({ id, link }: PushData = {}, navigate: Navigate, client: ApolloClient) {
  pushLog.info(`New background FCM message: ${id}`)
  incrementBadge()
  if (id) markNotificationRead(id, client).catch((error) => pushLog.error('Marking the notification as read failed', error))
  navigate(notificationDestination(link))
}

export const deleteNativePushToken = () => shellPlugins().FCM?.deleteInstance()

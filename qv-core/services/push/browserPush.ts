import type { ApolloClient } from '@apollo/client'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { loadMessaging } from './firebase'
import { pushLog } from './pushLog'
import { syncToken } from './syncToken'

/** Asks for permission to show notifications and sends the push token to the server. */
export async function syncDesktopPushToken(client: ApolloClient) {
  if (isNativePlatform()) return
  try {
    const push = await loadMessaging()
    if (!push) return
    if ((await Notification.requestPermission()) !== 'granted') return pushLog.info('Unable to get permission to notify.')
    pushLog.info('Notification permission granted.')
    await syncToken(client, await push.getToken(push.messaging))
  } catch (error) {
    pushLog.error('Unable to get permission to notify.', error)
  }
}

/** Shows push notifications while a page is visible. At other times the service worker shows them. */
export async function initializeDesktopBackgroundHandlers() {
  if (isNativePlatform()) return
  try {
    const push = await loadMessaging()
    push?.onMessage(push.messaging, async ({ notification, data }) => {
      const { title = '', ...options } = notification ?? {}
      const registration = await navigator.serviceWorker.getRegistration(PUSH_SCOPE)
      await registration?.showNotification(title, { ...options, data })
    })
  } catch (error) {
    pushLog.error('Listening for push notifications failed', error)
  }
}

/** The scope under which the SDK registers our service worker. */
const PUSH_SCOPE = '/firebase-cloud-messaging-push-scope'

/** Ends push notifications in this browser, and removes those that it still shows. */
export async function deleteBrowserPushToken() {
  const push = await loadMessaging()
  if (!push || Notification.permission !== 'granted') return
  const registration = await navigator.serviceWorker.getRegistration(PUSH_SCOPE)
  for (const notification of (await registration?.getNotifications()) ?? []) notification.close()
  // The SDK would only do this after a response from the push service.
  await (await registration?.pushManager.getSubscription())?.unsubscribe()
  await push.deleteToken(push.messaging)
}

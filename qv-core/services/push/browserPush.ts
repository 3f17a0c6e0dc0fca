import type { ApolloClient } from '@apollo/client'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { loadMessaging } from './firebase'
import { pushLog } from './pushLog'
import { syncToken } from './syncToken'

/** Asks whether the browser may notify, and tells the server how to reach it. */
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

/** Shows messages that arrive while a page is open. The others are shown by the worker. */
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
    pushLog.error('No push messages on this page', error)
  }
}

/** Where the SDK registers our worker. */
const PUSH_SCOPE = '/firebase-cloud-messaging-push-scope'

export async function forgetDesktopPushToken() {
  const push = await loadMessaging()
  if (push && Notification.permission === 'granted') await push.deleteToken(push.messaging)
}

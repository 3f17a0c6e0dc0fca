import { initializeApp } from '@firebase/app'
import { getMessaging, onBackgroundMessage } from '@firebase/messaging/sw'
import { getFirebaseConfig } from 'qv-core/config/brandedConfig'
import type { PushData } from 'qv-core/services/phoneShell'
import { notificationDestination } from 'qv-core/services/push/notificationDestination'

// Receives push notifications while no page is visible. It is served as /firebase-messaging-sw.js, where the push SDK expects it.

interface NotificationClick extends Event {
  notification: Notification
  waitUntil(work: Promise<unknown>): void
}
interface WorkerScope {
  registration: ServiceWorkerRegistration
  clients: { openWindow(url: string): Promise<unknown> }
  addEventListener(type: 'notificationclick', listener: (event: NotificationClick) => void): void
}
const worker = globalThis as unknown as WorkerScope

/** The SDK wraps the data of notifications that it shows itself. */
const dataOf = ({ data }: Notification): PushData => data?.FCM_MSG?.data ?? data ?? {}

// Registered before the SDK's own listener, which can't handle our links.
worker.addEventListener('notificationclick', (event) => {
  event.stopImmediatePropagation()
  event.notification.close()
  const destination = notificationDestination(dataOf(event.notification).link)
  event.waitUntil(worker.clients.openWindow(typeof destination === 'string' ? destination : `/notifications${destination.search}`))
})

const firebaseConfig = getFirebaseConfig()
if (firebaseConfig?.apiKey)
  onBackgroundMessage(getMessaging(initializeApp(firebaseConfig)), async ({ notification, data = {} }) => {
    // If the message contains a notification, the SDK has already shown it.
    if (!notification) await worker.registration.showNotification(data.title ?? '', { body: data.body, icon: data.icon, data })
  })

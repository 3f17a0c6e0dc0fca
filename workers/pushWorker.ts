import { initializeApp } from '@firebase/app'
import { getMessaging, onBackgroundMessage } from '@firebase/messaging/sw'
import { getFirebaseConfig } from 'qv-core/config/brandedConfig'
import type { PushData } from 'qv-core/services/phoneShell'
import { notificationDestination } from 'qv-core/services/push/notificationDestination'

// Receives push messages while no page is open. It is served as /firebase-messaging-sw.js, where the push SDK looks for it.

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

/** The SDK wraps the data of the messages that it shows itself. */
const dataOf = ({ data }: Notification): PushData => data?.FCM_MSG?.data ?? data ?? {}

// Before the SDK listens: it doesn't know what our links mean.
worker.addEventListener('notificationclick', (event) => {
  event.stopImmediatePropagation()
  event.notification.close()
  const destination = notificationDestination(dataOf(event.notification).link)
  event.waitUntil(worker.clients.openWindow(typeof destination === 'string' ? destination : `/notifications${destination.search}`))
})

const firebaseConfig = getFirebaseConfig()
if (firebaseConfig?.apiKey)
  onBackgroundMessage(getMessaging(initializeApp(firebaseConfig)), async ({ notification, data = {} }) => {
    // The SDK has shown what came with a text of its own.
    if (!notification) await worker.registration.showNotification(data.title ?? '', { body: data.body, icon: data.icon, data })
  })

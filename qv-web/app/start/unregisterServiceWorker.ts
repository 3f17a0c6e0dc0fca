import { getBrandedConfig } from 'qv-core/config/brandedConfig'

const PUSH_WORKER = '/firebase-messaging-sw.js'

/** Removes the service worker of an earlier client. The one for push messages and the one in the site's configuration stay. */
export async function unregisterServiceWorker() {
  const registration = await navigator.serviceWorker?.ready
  const script = registration?.active?.scriptURL
  if (script && ![PUSH_WORKER, getBrandedConfig().pwaServiceWorker].includes(new URL(script).pathname)) registration.unregister()
}

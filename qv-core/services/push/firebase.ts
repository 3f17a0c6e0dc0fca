import { getFirebaseConfig } from 'qv-core/config/brandedConfig'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { once } from 'qv-core/utilities/once'

// Push notifications in a browser. The SDK is loaded on first use, and only if `accounts.ts` has the public key of a project. The server
// sends with the key file in `PUSH_ACCOUNT`. `workers/pushWorker.ts` shows notifications while no page is visible.

export const hasFirebaseProject = () => Boolean(getFirebaseConfig()?.apiKey)

/** Whether push notifications are available here. */
export const canPush = () => isNativePlatform() || hasFirebaseProject()

export const loadFirebaseApp = once(async () => {
  const { initializeApp } = await import('@firebase/app')
  return initializeApp(getFirebaseConfig()!)
})

/** Resolves to undefined if no Firebase project is configured, or the browser doesn't support push notifications. */
export const loadMessaging = once(async () => {
  if (!hasFirebaseProject()) return undefined
  const [app, sdk] = await Promise.all([loadFirebaseApp(), import('@firebase/messaging')])
  return (await sdk.isSupported()) ? { ...sdk, messaging: sdk.getMessaging(app) } : undefined
})

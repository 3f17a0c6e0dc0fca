import { getFirebaseConfig } from 'qv-core/config/brandedConfig'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { once } from 'qv-core/utilities/once'

// The push project in a browser. Its code is loaded on first use, and never without our project's public key in `accounts.ts`.
// The server sends with the key file that `PUSH_ACCOUNT` names. What comes while no page is open is shown by `workers/pushWorker.ts`.

export const hasPushProject = () => Boolean(getFirebaseConfig()?.apiKey)

/** Whether anybody can get push messages here at all. */
export const canPush = () => isNativePlatform() || hasPushProject()

export const loadFirebaseApp = once(async () => {
  const { initializeApp } = await import('@firebase/app')
  return initializeApp(getFirebaseConfig()!)
})

/** Nothing where the browser knows no push messages. */
export const loadMessaging = once(async () => {
  if (!hasPushProject()) return undefined
  const [app, sdk] = await Promise.all([loadFirebaseApp(), import('@firebase/messaging')])
  return (await sdk.isSupported()) ? { ...sdk, messaging: sdk.getMessaging(app) } : undefined
})

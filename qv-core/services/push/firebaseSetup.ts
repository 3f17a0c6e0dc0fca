import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getDomainBranding } from 'qv-core/config/brandedConfig'
import { logger } from 'qv-core/services/logger'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { hasFirebaseProject, loadFirebaseApp } from './firebase'

const log = logger('firebaseSetup')

/** Registers the service worker for offline use. */
export async function registerServiceWorker() {
  const { pwaServiceWorker } = APP_CONFIG.public
  if (isNativePlatform() || !pwaServiceWorker || getDomainBranding().disableServiceWorker || !('serviceWorker' in navigator)) return
  try {
    await navigator.serviceWorker.register(pwaServiceWorker)
    log.info('service worker registered')
  } catch (error) {
    log.error('ServiceWorker registration failed: ', error)
  }
}

/** Starts analytics, and the handler for push notifications that arrive while a page is visible. */
export async function initializeFirebase() {
  if (isNativePlatform() || !hasFirebaseProject()) return
  try {
    const [app, { getAnalytics, isSupported }] = await Promise.all([loadFirebaseApp(), import('@firebase/analytics')])
    if (await isSupported()) getAnalytics(app)
  } catch (error) {
    log.error(error)
  }
  const { initializeDesktopBackgroundHandlers } = await import('./browserPush')
  await initializeDesktopBackgroundHandlers()
}

import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { startErrorReporting } from 'qv-core/services/errorReporting'
import { isNativePlatform, shellPlugins } from 'qv-core/services/phoneShell'
import { initializeFirebase, registerServiceWorker } from 'qv-core/services/push/firebaseSetup'
import { useEffect } from 'react'
import { applyTheme } from './applyTheme'

/** One-time setup after the first paint. */
export function useAppBootstrap() {
  useEffect(() => {
    const { theme, sentry, root_url, version, appflow } = getBrandedConfig()
    applyTheme(theme)
    startErrorReporting(sentry?.dsn, `${root_url}@${version}`)
    shellPlugins().LiveUpdates?.setConfig(appflow?.liveUpdate ?? {})
    registerServiceWorker()
    initializeFirebase()
    // The app's web view has no height to which a percentage could refer.
    if (isNativePlatform()) document.getElementById('app')!.style.height = '100vh'
  }, [])
}

import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { logger, loggerInit } from 'qv-core/services/logger'
import { initUsageMetrics } from 'qv-core/services/metrics'
import { shellPlugins } from 'qv-core/services/phoneShell'
import { createRoot } from 'react-dom/client'
import { preloadFirstPage, preloadMemberScreens } from '../ui/components/generic/lazyScreen'
import '../ui/dsc/style/base.css'
import { App } from './App'
import { MAIN_TABLE } from './routes/MainRoutes'
import { findPage } from './routes/routeTable'
import { allowTranslation } from './start/allowTranslation'
import { focusInvalidField } from './start/focusInvalidField'
import { ignoreDoubleClicks } from './start/ignoreDoubleClicks'
import { ignoreDroppedFiles } from './start/ignoreDroppedFiles'
import { keepNumbersWhileScrolling } from './start/keepNumbersWhileScrolling'
import { unregisterServiceWorker } from './start/unregisterServiceWorker'
import { initI18n } from './translations'

const region = import.meta.env.VITE_CLOUD_REGION
loggerInit({ service: 'quorvane', stack: 'client', env: 'production', awsRegion: region })

const namespace = getBrandedConfig().awsMetrics?.namespace
if (namespace) initUsageMetrics({ namespace, region })
else logger('main').info('Skipped initialization of AWS metrics due to missing namespace.')

shellPlugins().SplashScreen?.hide()
// For users who are logged in, the first render waits for the page's code. Visitors see the frame meanwhile.
const firstPage = preloadFirstPage(findPage(MAIN_TABLE.pages, location.pathname).page)
initI18n(async () => {
  if (getSessionToken() !== null) await Promise.all([firstPage, preloadMemberScreens()])
  createRoot(document.getElementById('app')!).render(<App />)
})
unregisterServiceWorker()
allowTranslation()
ignoreDoubleClicks()
ignoreDroppedFiles()
keepNumbersWhileScrolling()
focusInvalidField()
if (parent !== window) import('./framedPage')

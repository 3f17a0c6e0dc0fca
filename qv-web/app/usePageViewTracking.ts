import { logger } from 'qv-core/services/logger'
import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'

const log = logger('usePageViewTracking')

/** Defined in index.html. It queues calls until the analytics script has loaded. */
type Tag = (...values: unknown[]) => void

const SCRIPT = 'https://www.googletagmanager.com/gtag/js'

/** Loaded with the first page view that is sent, so without a tracking id nothing is requested. */
function loadScript(id: string) {
  if (document.querySelector(`script[src^="${SCRIPT}"]`)) return
  const script = document.createElement('script')
  script.src = `${SCRIPT}?id=${encodeURIComponent(id)}`
  script.async = true
  document.head.append(script)
}

/** Sends a page view on each navigation, but not for the first page. */
export function usePageViewTracking(trackingId: string | undefined) {
  const location = useLocation()
  const lastLocation = useRef(location)
  useEffect(() => {
    const { gtag } = window as { gtag?: Tag }
    if (lastLocation.current === location || !gtag) return
    lastLocation.current = location
    if (!trackingId) {
      log.warn('Tracking not enabled, as `trackingId` was not given and there is no `GA_MEASUREMENT_ID`.')
      return
    }
    loadScript(trackingId)
    gtag('config', trackingId, { page_path: location.pathname })
  }, [location, trackingId])
}

import { logger } from 'qv-core/services/logger'
import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'

const log = logger('usePageViewTracking')

/** The host page sets it up; its calls wait in a list until the analytics service's own script takes them. */
type Tag = (...values: unknown[]) => void

const SCRIPT = 'https://www.googletagmanager.com/gtag/js'

/** Loaded with the first view that is sent: without an account nothing is asked of the service. */
function loadScript(id: string) {
  if (document.querySelector(`script[src^="${SCRIPT}"]`)) return
  const script = document.createElement('script')
  script.src = `${SCRIPT}?id=${encodeURIComponent(id)}`
  script.async = true
  document.head.append(script)
}

/** Sends a page view for each change of page; the first page is none. */
export function usePageViewTracking(trackingId: string | undefined) {
  const location = useLocation()
  const sent = useRef(location)
  useEffect(() => {
    const { gtag } = window as { gtag?: Tag }
    if (sent.current === location || !gtag) return
    sent.current = location
    if (!trackingId) {
      log.warn('Tracking not enabled, as `trackingId` was not given and there is no `GA_MEASUREMENT_ID`.')
      return
    }
    loadScript(trackingId)
    gtag('config', trackingId, { page_path: location.pathname })
  }, [location, trackingId])
}

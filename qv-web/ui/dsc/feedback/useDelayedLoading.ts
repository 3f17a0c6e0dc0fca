import { useEffect, useRef, useState } from 'react'

/**
 * Smooths a loading flag: short loads show no loader, and a visible loader stays long enough not to flicker. A load that is already running
 * on the first render shows its loader at once.
 */
export function useDelayedLoading(loading = true, { minimumFlash = 700, maximumDelay = 300 } = {}) {
  const [shown, setShown] = useState(loading)
  const shownSince = useRef(Date.now())
  useEffect(() => {
    const flashLeft = shownSince.current + minimumFlash - Date.now()
    const timer = setTimeout(
      () => {
        if (loading) shownSince.current = Date.now()
        setShown(loading)
      },
      loading ? maximumDelay : Math.max(maximumDelay, flashLeft),
    )
    return () => clearTimeout(timer)
  }, [loading, minimumFlash, maximumDelay])
  return shown
}

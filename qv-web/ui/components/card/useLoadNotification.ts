import { useEffect } from 'react'

/** Calls `onLoad` shortly after the content is shown. Disable it for content that calls `onLoad` itself once its picture has loaded. */
export function useLoadNotification(onLoad: (() => void) | undefined, isEnabled = true) {
  useEffect(() => {
    if (!onLoad || !isEnabled) return
    const timer = setTimeout(onLoad, 1)
    return () => clearTimeout(timer)
  }, [onLoad, isEnabled])
}

import { useEffect, useEffectEvent } from 'react'

/** Calls back when somebody comes to the page again, from another tab, window or application. */
export function useReturn(onReturn: () => void) {
  const look = useEffectEvent(() => {
    if (document.visibilityState === 'visible') onReturn()
  })
  useEffect(() => {
    const listener = () => look()
    addEventListener('focus', listener)
    document.addEventListener('visibilitychange', listener)
    return () => {
      removeEventListener('focus', listener)
      document.removeEventListener('visibilitychange', listener)
    }
  }, [])
}

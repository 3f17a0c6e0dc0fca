import { useEffect, useEffectEvent } from 'react'
import { logger } from './logger'
import { onAppEvent } from './phoneShell'

const log = logger('useAppResume')

/** Refetches a screen's data when the phone app returns to the foreground. Does nothing in a browser. */
export function useAppResume(refetch?: () => Promise<unknown> | undefined, after?: () => void) {
  const resume = useEffectEvent(async () => {
    await refetch?.()
    after?.()
  })
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const stop = onAppEvent('appStateChange', ({ isActive }) => {
      // Let other listeners for this event finish first.
      if (isActive) timer = setTimeout(() => resume().catch((error) => log.error(error)))
    })
    return () => {
      clearTimeout(timer)
      stop().catch((error) => log.error(error))
    }
  }, [])
}

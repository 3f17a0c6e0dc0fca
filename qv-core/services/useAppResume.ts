import { useEffect, useEffectEvent } from 'react'
import { logger } from './logger'
import { onAppEvent } from './phoneShell'

const log = logger('useAppResume')

/** Asks for a screen's data again when the phone app comes back to the front. In a browser it does nothing. */
export function useAppResume(refetch?: () => Promise<unknown> | undefined, after?: () => void) {
  const resume = useEffectEvent(async () => {
    await refetch?.()
    after?.()
  })
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const stop = onAppEvent('appStateChange', ({ isActive }) => {
      // The screens finish their own handling of the return first.
      if (isActive) timer = setTimeout(() => resume().catch((error) => log.error(error)))
    })
    return () => {
      clearTimeout(timer)
      stop().catch((error) => log.error(error))
    }
  }, [])
}

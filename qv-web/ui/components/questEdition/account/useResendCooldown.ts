import { useTimeout } from 'qv-core/utilities/timers'
import { useState } from 'react'

/** Three seconds between two emails. */
export function useResendCooldown() {
  const [isPausing, setIsPausing] = useState(false)
  const timer = useTimeout(3000)
  function pause() {
    setIsPausing(true)
    timer.start(() => setIsPausing(false))
  }
  return { isPausing, pause }
}

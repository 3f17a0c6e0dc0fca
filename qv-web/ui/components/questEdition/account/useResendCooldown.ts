import { useTimeout } from 'qv-core/utilities/timers'
import { useState } from 'react'

/** Keeps a button disabled for three seconds after it has sent an email. */
export function useResendCooldown() {
  const [isCoolingDown, setIsCoolingDown] = useState(false)
  const timer = useTimeout(3000)
  function startCooldown() {
    setIsCoolingDown(true)
    timer.start(() => setIsCoolingDown(false))
  }
  return { isCoolingDown, startCooldown }
}

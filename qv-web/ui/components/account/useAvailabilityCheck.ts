import { useTimeout } from 'qv-core/utilities/timers'
import { useEffect, useRef, useState } from 'react'

interface AvailabilityCheck {
  /** Whether the server has no account with this name. */
  isAvailable(name: string): Promise<boolean | null | undefined>
  /** Validates the name without a request. */
  findError(name: string): string | undefined
  /** Called with a message for the user, or without one to clear it. */
  report(message?: string): void
  texts: { checking: string; taken: string }
}

interface LastCheck {
  name: string
  /** Whether the name is available. */
  result?: Promise<boolean>
}

/** Asks the server whether a name is available, debounced while the user types. Only the result for the latest name counts. */
export function useAvailabilityCheck({ isAvailable, findError, report, texts }: AvailabilityCheck) {
  const timer = useTimeout()
  const latest = useRef<LastCheck>(undefined)
  const [isChecking, setIsChecking] = useState(false)
  const [takenName, setTakenName] = useState<string>()
  useEffect(
    () => () => {
      latest.current = undefined
    },
    [],
  )

  async function runCheck(current: LastCheck) {
    const { name } = current
    const error = name ? findError(name) : undefined
    const isValid = name !== '' && !error
    setIsChecking(isValid)
    report(isValid ? texts.checking : error)
    if (!isValid) return !error
    // If the check fails, the user may continue: the server checks again when the account is created.
    const result = await isAvailable(name).catch(() => true)
    const isTaken = result === false
    if (latest.current !== current) return !isTaken
    setIsChecking(false)
    setTakenName(isTaken ? name : undefined)
    report(isTaken ? texts.taken : undefined)
    return !isTaken
  }

  /** Whether the latest name is available, checked at once instead of after the debounce. */
  async function settle(): Promise<boolean> {
    const { current } = latest
    if (!current) return true
    timer.cancel()
    current.result ??= runCheck(current)
    return current.result
  }
  function check(name: string) {
    latest.current = { name }
    timer.start(settle)
  }
  return { check, settle, isChecking, takenName }
}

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
  answer?: Promise<boolean>
}

/** Asks the server whether a name is available, debounced while the user types. Only the result for the latest name counts. */
export function useAvailabilityCheck({ isAvailable, findError, report, texts }: AvailabilityCheck) {
  const timer = useTimeout()
  const newest = useRef<LastCheck>(undefined)
  const [isChecking, setIsChecking] = useState(false)
  const [takenName, setTakenName] = useState<string>()
  useEffect(
    () => () => {
      newest.current = undefined
    },
    [],
  )

  async function ask(asked: LastCheck) {
    const { name } = asked
    const error = name ? findError(name) : undefined
    const isSound = name !== '' && !error
    setIsChecking(isSound)
    report(isSound ? texts.checking : error)
    if (!isSound) return !error
    // If the check fails, the user may continue: the server checks again when the account is created.
    const answer = await isAvailable(name).catch(() => true)
    const isTaken = answer === false
    if (newest.current !== asked) return !isTaken
    setIsChecking(false)
    setTakenName(isTaken ? name : undefined)
    report(isTaken ? texts.taken : undefined)
    return !isTaken
  }

  /** Whether the latest name is available, checked at once instead of after the debounce. */
  async function settle(): Promise<boolean> {
    const asked = newest.current
    if (!asked) return true
    timer.cancel()
    asked.answer ??= ask(asked)
    return asked.answer
  }
  function check(name: string) {
    newest.current = { name }
    timer.start(settle)
  }
  return { check, settle, isChecking, takenName }
}

import { useTimeout } from 'qv-core/utilities/timers'
import { useEffect, useRef, useState } from 'react'

interface AvailabilityCheck {
  /** Whether the server knows nobody of this name. */
  isAvailable(name: string): Promise<boolean | null | undefined>
  /** What is wrong with the name without asking anybody. */
  findError(name: string): string | undefined
  /** Called with what the person should know, or with nothing. */
  report(message?: string): void
  texts: { checking: string; taken: string }
}

interface LastCheck {
  name: string
  /** Whether the name can be taken. */
  answer?: Promise<boolean>
}

/** Asks the server, once the typing rests, whether a name is free. Only the answer to the newest name counts. */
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
    // Without an answer the person goes on: the server looks again when the account is made.
    const answer = await isAvailable(name).catch(() => true)
    const isTaken = answer === false
    if (newest.current !== asked) return !isTaken
    setIsChecking(false)
    setTakenName(isTaken ? name : undefined)
    report(isTaken ? texts.taken : undefined)
    return !isTaken
  }

  /** Whether the newest name can be taken: who wants to go on needn't wait until the typing rests. */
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

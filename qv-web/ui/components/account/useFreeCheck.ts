import { useTimeout } from 'qv-core/utilities/timers'
import { useEffect, useRef, useState } from 'react'

interface FreeCheck {
  /** Whether the server knows nobody of this name. */
  isFree(name: string): Promise<boolean | null | undefined>
  /** What is wrong with the name without asking anybody. */
  findFault(name: string): string | undefined
  /** Called with what the person should know, or with nothing. */
  report(message?: string): void
  texts: { checking: string; taken: string }
}

/** Asks the server, once the typing rests, whether a name is free. Only the answer to the newest name counts. */
export function useFreeCheck({ isFree, findFault, report, texts }: FreeCheck) {
  const timer = useTimeout()
  const newest = useRef<string>(undefined)
  const [isChecking, setIsChecking] = useState(false)
  useEffect(
    () => () => {
      newest.current = undefined
    },
    [],
  )

  async function ask(name: string) {
    const fault = name ? findFault(name) : undefined
    const isSound = name !== '' && !fault
    setIsChecking(isSound)
    report(isSound ? texts.checking : fault)
    if (!isSound) return
    // Without an answer the person goes on: the server looks again when the account is made.
    const answer = await isFree(name).catch(() => true)
    if (newest.current !== name) return
    setIsChecking(false)
    report(answer === false ? texts.taken : undefined)
  }

  function check(name: string) {
    newest.current = name
    timer.start(() => ask(name))
  }
  return { check, isChecking }
}

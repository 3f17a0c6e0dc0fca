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

interface Asked {
  name: string
  /** Whether the name can be taken. */
  answer?: Promise<boolean>
}

/** Asks the server, once the typing rests, whether a name is free. Only the answer to the newest name counts. */
export function useFreeCheck({ isFree, findFault, report, texts }: FreeCheck) {
  const timer = useTimeout()
  const newest = useRef<Asked>(undefined)
  const [isChecking, setIsChecking] = useState(false)
  const [takenName, setTakenName] = useState<string>()
  useEffect(
    () => () => {
      newest.current = undefined
    },
    [],
  )

  async function ask(asked: Asked) {
    const { name } = asked
    const fault = name ? findFault(name) : undefined
    const isSound = name !== '' && !fault
    setIsChecking(isSound)
    report(isSound ? texts.checking : fault)
    if (!isSound) return !fault
    // Without an answer the person goes on: the server looks again when the account is made.
    const answer = await isFree(name).catch(() => true)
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

import { useRef, useState } from 'react'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { useFailureSentence, useFailureToast } from './useFailureToast'

interface ChangeOptions<Args extends unknown[]> {
  /** Is asked first; the change is made after an "Ok". */
  question?: string | ((...args: Args) => string)
  /** The screen shows `failure` beside what it is about. Otherwise a toast says it. */
  showsFailure?: boolean
}

interface ChangeState {
  isRunning: boolean
  /** The last time it succeeded. */
  isDone: boolean
  /** Why the last time failed, in the server's own words. */
  failure?: string
}

/**
 * Something that a person does: once at a time, and never failing without a word. What follows a success stands in
 * `change` behind its mutation. The returned function tells whether it was done.
 */
export function useChange<Args extends unknown[]>(change: (...args: Args) => unknown, options: ChangeOptions<Args> = {}) {
  const { question, showsFailure } = options
  const ask = useConfirmation()
  const say = useFailureToast()
  const getSentence = useFailureSentence()
  const isBusy = useRef(false)
  const [state, setState] = useState<ChangeState>({ isRunning: false, isDone: false })

  async function make(...args: Args) {
    if (isBusy.current) return false
    isBusy.current = true
    setState({ isRunning: true, isDone: false })
    try {
      await change(...args)
      setState({ isRunning: false, isDone: true })
      return true
    } catch (error) {
      setState({ isRunning: false, isDone: false, failure: getSentence(error) })
      if (!showsFailure) say(error)
      return false
    } finally {
      isBusy.current = false
    }
  }

  function askAndMake(...args: Args) {
    if (!question) return make(...args)
    if (isBusy.current) return Promise.resolve(false)
    return new Promise<boolean>((resolve) =>
      ask(
        typeof question === 'string' ? question : question(...args),
        () => resolve(make(...args)),
        () => resolve(false),
      ),
    )
  }
  return [askAndMake, state] as const
}

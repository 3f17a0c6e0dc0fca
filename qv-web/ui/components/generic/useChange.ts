import { useState } from 'react'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { useFailureSentence, useFailureToast } from './useFailureToast'

interface ChangeOptions<Args extends unknown[]> {
  /** Is asked first; the change is made after an "Ok". */
  question?: string | ((...args: Args) => string)
  /** For the rows of a list, told apart by the first argument. Without it a change that comes while another runs is dropped. */
  perRow?: boolean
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
  const { question, perRow, showsFailure } = options
  const ask = useConfirmation()
  const say = useFailureToast()
  const getSentence = useFailureSentence()
  const [running] = useState(() => new Set<unknown>())
  const [state, setState] = useState<ChangeState>({ isRunning: false, isDone: false })

  async function make(...args: Args) {
    const row = perRow && args[0]
    if (running.has(row)) return false
    running.add(row)
    setState({ isRunning: true, isDone: false })
    try {
      await change(...args)
      running.delete(row)
      setState({ isRunning: running.size > 0, isDone: true })
      return true
    } catch (error) {
      running.delete(row)
      setState({ isRunning: running.size > 0, isDone: false, failure: getSentence(error) })
      if (!showsFailure) say(error)
      return false
    }
  }

  function askAndMake(...args: Args) {
    if (!question) return make(...args)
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

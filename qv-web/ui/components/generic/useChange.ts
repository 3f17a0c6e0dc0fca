import { refusalCode } from 'qv-core/client/refusalCode'
import { getWayBack } from 'qv-core/config/addresses'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import type { RefusalCode } from 'qv-core/rules/refusalCodes'
import { leavePage } from 'qv-core/utilities/useQuestionBeforeUnload'
import { useState } from 'react'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { getFailureSentence, useFailureToast } from './useFailureToast'

interface ChangeOptions<Args extends unknown[]> {
  /** Is asked first; the change is made after an "Ok". */
  question?: string | ((...args: Args) => string)
  /** What the button says in place of "Ok": the thing that it does. */
  answer?: string
  /** What somebody has made is gone then, and the button warns by its colour. */
  isLoss?: boolean
  /** The screen shows `failure` beside what it is about. Otherwise a toast says it. */
  showsFailure?: boolean
}

interface ChangeState {
  isRunning: boolean
  /** The last time it succeeded. */
  isDone: boolean
  /** Why the last time failed, in the server's own words. */
  failure?: string
  /** What was refused, where a screen may do more about it than say it. */
  refusal?: RefusalCode
}

/** A visitor comes back to what he wanted to do. */
const logInFirst = () => leavePage(() => location.assign(getLoginPath(getWayBack(location) ?? '/')))

/**
 * Something that a person does: the same thing once at a time, and never failing without a word. What follows a success
 * stands in `change` behind its mutation. The returned function tells whether it was done.
 */
export function useChange<Args extends unknown[]>(change: (...args: Args) => unknown, options: ChangeOptions<Args> = {}) {
  const { question, answer, isLoss, showsFailure } = options
  const ask = useConfirmation()
  const say = useFailureToast()
  const [running] = useState(() => new Set<string>())
  const [state, setState] = useState<ChangeState>({ isRunning: false, isDone: false })

  async function make(...args: Args) {
    // A button hands its event on; only what the change takes tells one thing from another.
    const subject = JSON.stringify(args.slice(0, change.length))
    if (running.has(subject)) return false
    running.add(subject)
    setState({ isRunning: true, isDone: false })
    try {
      await change(...args)
      running.delete(subject)
      setState({ isRunning: running.size > 0, isDone: true })
      return true
    } catch (error) {
      running.delete(subject)
      if (refusalCode(error) === 'LOGIN_NEEDED') logInFirst()
      setState({ isRunning: running.size > 0, isDone: false, failure: getFailureSentence(error), refusal: refusalCode(error) })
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
        answer === undefined ? undefined : { confirm: answer, isLoss },
      ),
    )
  }
  return [askAndMake, state] as const
}

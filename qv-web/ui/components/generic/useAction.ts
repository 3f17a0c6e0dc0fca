import { errorCode } from 'qv-core/client/errorCode'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import { getReturnPath } from 'qv-core/config/urls'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useState } from 'react'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { getErrorMessage, useErrorToast } from './useErrorToast'

interface ActionOptions<Args extends unknown[]> {
  /** Is asked first; the change is made after an "Ok". */
  confirm?: string | ((...args: Args) => string)
  /** What the button says in place of "Ok": the thing that it does. */
  confirmLabel?: string
  /** What somebody has made is gone then, and the button warns by its colour. */
  isDestructive?: boolean
  /** The screen shows `error` beside what it is about. Otherwise a toast says it. */
  showsError?: boolean
}

interface ActionState {
  isRunning: boolean
  /** The last time it succeeded. */
  isDone: boolean
  /** Why the last time failed, in the server's own words. */
  error?: string
  /** What was refused, where a screen may do more about it than say it. */
  errorCode?: ErrorCode
}

/** A visitor comes back to what he wanted to do. */
const logInFirst = () => leavePage(() => location.assign(getLoginPath(getReturnPath(location) ?? '/')))

/**
 * Something that a person does: the same thing once at a time, and never failing without a word. What follows a success
 * stands in `change` behind its mutation. The returned function tells whether it was done.
 */
export function useAction<Args extends unknown[]>(change: (...args: Args) => unknown, options: ActionOptions<Args> = {}) {
  const { confirm, confirmLabel, isDestructive, showsError } = options
  const ask = useConfirmation()
  const showError = useErrorToast()
  const [running] = useState(() => new Set<string>())
  const [state, setState] = useState<ActionState>({ isRunning: false, isDone: false })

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
      if (errorCode(error) === 'LOGIN_NEEDED') logInFirst()
      setState({ isRunning: running.size > 0, isDone: false, error: getErrorMessage(error), errorCode: errorCode(error) })
      if (!showsError) showError(error)
      return false
    }
  }

  function askAndMake(...args: Args) {
    if (!confirm) return make(...args)
    return new Promise<boolean>((resolve) =>
      ask(
        typeof confirm === 'string' ? confirm : confirm(...args),
        () => resolve(make(...args)),
        () => resolve(false),
        confirmLabel === undefined ? undefined : { confirm: confirmLabel, isDestructive },
      ),
    )
  }
  return [askAndMake, state] as const
}

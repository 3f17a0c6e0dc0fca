import { errorCode } from 'qv-core/client/errorCode'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import { getReturnPath } from 'qv-core/config/urls'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useState } from 'react'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { getErrorMessage, useErrorToast } from './useErrorToast'

interface ActionOptions<Args extends unknown[]> {
  /** The question to ask first; the action runs if the user confirms. */
  confirm?: string | ((...args: Args) => string)
  /** The confirm button's text, in place of "Ok": a verb for the action. */
  confirmLabel?: string
  /** The other button's text, for questions about cancelling something. Only used with `confirmLabel`. */
  cancelLabel?: string
  /** The action deletes something, so the confirm button is red. Only used with `confirmLabel`. */
  isDestructive?: boolean
  /** The screen displays `error` itself. Otherwise a toast does. */
  showsError?: boolean
}

interface ActionState {
  isRunning: boolean
  /** The last call succeeded. */
  isDone: boolean
  /** Set if the last call failed: the server's message, or a general one. */
  error?: string
  /** The server's error code, for screens that do more than display the message. */
  errorCode?: ErrorCode
}

/** After the login the user returns to this page. */
const logInFirst = () => leavePage(() => location.assign(getLoginPath(getReturnPath(location) ?? '/')))

/**
 * Wraps an action of the user: it can't run twice at once with the same arguments, and errors are always shown. Put everything that
 * follows a successful mutation into `action` too. The returned function resolves to whether the action succeeded.
 */
export function useAction<Args extends unknown[]>(action: (...args: Args) => unknown, options: ActionOptions<Args> = {}) {
  const { confirm, confirmLabel, cancelLabel, isDestructive, showsError } = options
  const ask = useConfirmation()
  const showError = useErrorToast()
  const [running] = useState(() => new Set<string>())
  const [state, setState] = useState<ActionState>({ isRunning: false, isDone: false })

  async function run(...args: Args) {
    // Buttons also pass their event. Only the parameters that `action` declares distinguish its calls.
    const callKey = JSON.stringify(args.slice(0, action.length))
    if (running.has(callKey)) return false
    running.add(callKey)
    setState({ isRunning: true, isDone: false })
    try {
      await action(...args)
      running.delete(callKey)
      setState({ isRunning: running.size > 0, isDone: true })
      return true
    } catch (error) {
      running.delete(callKey)
      if (errorCode(error) === 'LOGIN_NEEDED') logInFirst()
      if (errorCode(error) === 'IDENTITY_NEEDED') {
        // The user has cancelled the identity check.
        setState({ isRunning: running.size > 0, isDone: false })
        return false
      }
      setState({ isRunning: running.size > 0, isDone: false, error: getErrorMessage(error), errorCode: errorCode(error) })
      if (!showsError) showError(error)
      return false
    }
  }

  function confirmAndRun(...args: Args) {
    if (!confirm) return run(...args)
    return new Promise<boolean>((resolve) =>
      ask(
        typeof confirm === 'string' ? confirm : confirm(...args),
        () => resolve(run(...args)),
        () => resolve(false),
        confirmLabel === undefined ? undefined : { confirm: confirmLabel, cancel: cancelLabel, isDestructive },
      ),
    )
  }
  return [confirmAndRun, state] as const
}

import { logger } from 'qv-core/services/logger'
import { type ReactNode, use, useRef } from 'react'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import type { ModalOptions } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useErrorToast } from './useErrorToast'

const log = logger('useLoadingModal')

interface Work<Result> {
  message: string
  /** The toast's message after an error, or content that replaces the overlay. By default the server's message is shown. */
  failure?: string | ((error: unknown) => ReactNode)
  options?: ModalOptions
  run(): Promise<Result>
}

/**
 * Covers the screen while something is being saved, then closes all modals. After an error only the cover closes, so that the user's input
 * is kept.
 */
export function useLoadingModal() {
  const { newModal } = useModal()
  const { showToast } = use(ToastContext)
  const showError = useErrorToast()
  /** Until the cover has the focus, a second Enter would submit the form again. */
  const isRunning = useRef(false)

  return async function showWhile<Result>({ message, failure, options, run }: Work<Result>): Promise<Result | undefined> {
    if (isRunning.current) return undefined
    isRunning.current = true
    const cover = newModal(<ModalLoading message={message} />, options)
    try {
      const result = await run()
      cover.closeAll()
      return result
    } catch (error) {
      log.error(error)
      cover.close()
      if (!failure) showError(error)
      else if (typeof failure === 'string') showToast(failure, null, 6000)
      else newModal(failure(error), options)
      return undefined
    } finally {
      isRunning.current = false
    }
  }
}

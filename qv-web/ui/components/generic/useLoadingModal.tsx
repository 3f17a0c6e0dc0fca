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
  /** Said in a toast when it fails, or shown in place of the cover. Without it the server says why. */
  failure?: string | ((error: unknown) => ReactNode)
  options?: ModalOptions
  run(): Promise<Result>
}

/** Covers the screen while something is saved, then closes every modal that lay below. After a failure only the cover goes: what was entered stays. */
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

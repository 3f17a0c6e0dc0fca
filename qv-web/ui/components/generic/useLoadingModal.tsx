import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { type ReactNode, use } from 'react'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { MODAL_OPEN_DELAY } from '../../dsc/overlay/ModalStackProvider'
import type { ModalOptions } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useFailureToast } from './useFailureToast'

const log = logger('useLoadingModal')

interface Work<Result> {
  message: string
  /** Said in a toast when it fails, or shown in place of the cover. Without it the server says why. */
  failure?: string | ((error: unknown) => ReactNode)
  options?: ModalOptions
  run(): Promise<Result>
}

/** Covers the screen while something is saved, then closes every modal. After a failure only the cover goes: what was entered stays. */
export function useLoadingModal() {
  const { newModal, closeModal, closeAllModals } = useModal()
  const { showToast } = use(ToastContext)
  const sayFailure = useFailureToast()

  return async function showWhile<Result>({ message, failure, options, run }: Work<Result>): Promise<Result | undefined> {
    newModal(<ModalLoading message={message} />, options)
    // What isn't on the stack yet can't be closed.
    const opened = sleep(2 * MODAL_OPEN_DELAY)
    try {
      const result = await run()
      await opened
      closeAllModals()
      return result
    } catch (error) {
      log.error(error)
      await opened
      closeModal()
      if (!failure) sayFailure(error)
      else if (typeof failure === 'string') showToast(failure, null, 6000)
      else newModal(failure(error), options)
      return undefined
    }
  }
}

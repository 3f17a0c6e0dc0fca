import { type ModalContent, useModalActions } from './ModalStackProvider'
import { type ModalOptions, ModalType, type ResponsiveModalType } from './modalTypes'

/**
 * Opens modals, and closes the one in which it is called. To close a modal that you have opened, use the result of `newModal`. The content
 * is rendered at the root, without the contexts of the screen that opens it.
 */
export function useModal({ desktop = ModalType.Center, mobile = ModalType.Mobile }: Partial<ResponsiveModalType> = {}) {
  const { newModal, ...actions } = useModalActions()
  return {
    ...actions,
    newModal: (content: ModalContent, options?: ModalOptions, types: ResponsiveModalType = { desktop, mobile }) =>
      newModal(content, types, options),
  }
}

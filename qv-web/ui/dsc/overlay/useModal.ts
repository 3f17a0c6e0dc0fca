import { type ModalContent, useModalActions } from './ModalStackProvider'
import { type ModalOptions, ModalType, type ResponsiveModalType } from './modalTypes'

/**
 * Opens modals, and closes the one in which it is called. Who has opened one closes it with what `newModal` gives. The
 * content is drawn at the root: it gets no context of the screen that opens it.
 */
export function useModal({ desktop = ModalType.Center, mobile = ModalType.Mobile }: Partial<ResponsiveModalType> = {}) {
  const { newModal, ...actions } = useModalActions()
  return {
    ...actions,
    newModal: (content: ModalContent, options?: ModalOptions, types: ResponsiveModalType = { desktop, mobile }) =>
      newModal(content, types, options),
  }
}

import type { ReactNode } from 'react'
import { useModalActions } from './ModalStackProvider'
import { type ModalOptions, ModalType, type ResponsiveModalType } from './modalTypes'

/** Opens, replaces and closes modals. The content is drawn at the root: it gets no context of the screen that opens it. */
export function useModal({ desktop = ModalType.Center, mobile = ModalType.Mobile }: Partial<ResponsiveModalType> = {}) {
  const { newModal, ...actions } = useModalActions()
  return {
    ...actions,
    newModal: (content: ReactNode, options?: ModalOptions, types: ResponsiveModalType = { desktop, mobile }) =>
      newModal(content, types, options),
  }
}

import { type ComponentType, Fragment, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { isMobileLayout } from '../style/layout'
import { ModalActionsProvider, useModalState } from './ModalStackProvider'
import { CenterModal, FullScreenModal, LeftModal, LightboxModal, MobileMenuModal, type ModalProps, RightModal } from './modalKinds'
import { ModalType } from './modalTypes'

const MODAL_KINDS: Record<ModalType, ComponentType<ModalProps> | null> = {
  [ModalType.None]: null,
  [ModalType.Left]: LeftModal,
  [ModalType.Right]: RightModal,
  [ModalType.Center]: CenterModal,
  [ModalType.Mobile]: MobileMenuModal,
  [ModalType.FullScreen]: FullScreenModal,
  [ModalType.Lightbox]: LightboxModal,
}

interface ModalRendererProps {
  /** Wraps the content of each modal, so that an error in one leaves the others open. */
  ContentBoundary?: ComponentType<{ children?: ReactNode }>
}

/** Renders the modal stack. Mounted once. */
export function ModalRenderer({ ContentBoundary = Fragment }: ModalRendererProps) {
  const { modals } = useModalState()
  const root = document.getElementById('modal-mid-root')
  if (!root) return null

  const width = isMobileLayout() ? 'mobile' : 'desktop'
  return createPortal(
    modals.map(({ id, type, component, options, actions, open }) => {
      const Modal = MODAL_KINDS[type[width]]
      return (
        Modal && (
          <ModalActionsProvider key={id} value={actions}>
            <Modal component={<ContentBoundary>{component}</ContentBoundary>} options={options} open={open} />
          </ModalActionsProvider>
        )
      )
    }),
    root,
  )
}

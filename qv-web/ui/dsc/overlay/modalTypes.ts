import type { ReactNode } from 'react'
import type { ModalActions } from './ModalStackProvider'

export const ModalType = {
  None: '',
  Left: 'left',
  Right: 'right',
  Center: 'center',
  Mobile: 'mobile-menu',
  FullScreen: 'full-screen',
  Lightbox: 'lightbox',
} as const
export type ModalType = (typeof ModalType)[keyof typeof ModalType]

/** The modal types for wide and narrow windows. */
export interface ResponsiveModalType {
  desktop: ModalType
  mobile: ModalType
}

export const CENTERED: ResponsiveModalType = { desktop: ModalType.Center, mobile: ModalType.Center }
export const FULL_SCREEN: ResponsiveModalType = { desktop: ModalType.FullScreen, mobile: ModalType.FullScreen }

/** For forms. Unlike a `Lightbox`, this modal stays open when the page that has opened it is gone. */
export const LIGHTBOX: ResponsiveModalType = { desktop: ModalType.Lightbox, mobile: ModalType.Lightbox }

export interface ModalOptions {
  className?: string
  /** Additional classes for the panel. */
  sectionClassName?: string
  widen?: boolean
  addShadow?: boolean
  /** For `ModalType.Center`: hides the close button. */
  hideButton?: boolean
  /** For `ModalType.Mobile`: shows a round close button above the sheet. */
  customCloseButton?: boolean
  customCloseButtonClass?: string
  /** The question to ask before the backdrop, the close button, Escape or the back button closes the modal. */
  confirmClose?: string
  confirmationClassName?: string
  /** Called when the user closes the modal, but not by `closeModal`, and not if `confirmClose` is set. */
  onClose?: () => void
  /** For `ModalType.Left`: the colours of the close tab. */
  buttonColors?: { foreground?: string; background?: string }
  /** Set by the stack: only the top modal dims the page behind it. */
  hideDimmer?: boolean
}

export interface ModalEntry {
  component: ReactNode
  type: ResponsiveModalType
  options: ModalOptions
  /** The modal actions for the content of this modal. */
  actions: ModalActions
  /** False while the modal is closing. */
  open: boolean
  id: number
}

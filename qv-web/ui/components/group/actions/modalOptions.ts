import { type ModalOptions, ModalType, type ResponsiveModalType } from '../../../dsc/overlay/modalTypes'

// The screens of the checkout and of tickets have their own padding and close button.

export const SHOP_MODAL: ModalOptions = { className: 'no-top-padding no-bottom-padding', hideButton: true }
export const TICKET_MODAL: ModalOptions = { className: 'no-top-padding no-bottom-padding no-notch ticket-modal', hideButton: true }
export const MEMBERSHIP_MODAL_TYPE: ResponsiveModalType = { desktop: ModalType.Center, mobile: ModalType.FullScreen }

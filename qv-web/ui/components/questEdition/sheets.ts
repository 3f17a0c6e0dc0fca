import type { ModalOptions } from '../../dsc/overlay/modalTypes'

const BARE = 'no-top-padding no-bottom-padding no-notch full-height'

/** Has its own close button. */
export const DOOR: ModalOptions = { className: BARE, hideButton: true }

export const SHEET: ModalOptions = { className: BARE, customCloseButton: true }

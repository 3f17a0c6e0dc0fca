import type { ModalOptions } from '../../dsc/overlay/modalTypes'

const BARE = 'no-top-padding no-bottom-padding no-notch full-height'

/** For `LockedDoor` and `ClassCodeLockedDoor`, which have their own close button. */
export const LOCKED_DOOR_MODAL: ModalOptions = { className: BARE, hideButton: true }

/** For the screens that show or edit a hero. */
export const HERO_MODAL: ModalOptions = { className: BARE, customCloseButton: true }

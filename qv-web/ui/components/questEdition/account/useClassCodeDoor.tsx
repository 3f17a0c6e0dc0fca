import { use } from 'react'
import { useNavigate } from 'react-router'
import { ModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { LOCKED_DOOR_MODAL } from '../modalOptions'
import { ClassCodeLockedDoor } from '../screens'

/** The sign-up in which a guest's hero becomes the first child of a new guardian. */
export const KEEP_HERO = '/sfl/signup?isEphemeral=true'

/** Opens the dialog in which a guest becomes a child of a guardian's account. */
export function useClassCodeDoor({ shouldCloseModal = false } = {}) {
  const navigate = useNavigate()
  const { hideToast } = use(ToastContext)
  const { newModal } = useModal({ mobile: ModalType.FullScreen })

  return function openClassCodeDoor() {
    hideToast()
    const door = newModal(<ClassCodeLockedDoor isEphemeral isVerifying handleRedirect={leave} />, LOCKED_DOOR_MODAL)
    function leave() {
      hideToast()
      navigate(KEEP_HERO)
      if (shouldCloseModal) door.closeAll()
      else door.close()
    }
  }
}

import { use } from 'react'
import { useNavigate } from 'react-router'
import { ModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { ClassCodeLockedDoor } from '../screens'
import { DOOR } from '../sheets'

/** Where a guest's hero becomes the first child of a new guardian. */
export const KEEP_HERO = '/sfl/signup?isEphemeral=true'

/** Opens the way on which a guest becomes the child of a guardian's account. */
export function useClassCodeDoor({ shouldCloseModal = false } = {}) {
  const navigate = useNavigate()
  const { hideToast } = use(ToastContext)
  const { newModal, closeModal, closeAllModals } = useModal({ mobile: ModalType.FullScreen })

  function handleRedirect() {
    if (shouldCloseModal) closeModal()
    hideToast()
    navigate(KEEP_HERO)
    closeAllModals()
  }
  return function openClassCodeDoor() {
    hideToast()
    newModal(<ClassCodeLockedDoor isEphemeral isVerifying handleRedirect={handleRedirect} />, DOOR)
  }
}

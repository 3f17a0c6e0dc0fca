import { useLocation } from 'react-router'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { CreationSlides } from './CreationSlides'

const FULL_SCREEN = { desktop: ModalType.FullScreen, mobile: ModalType.FullScreen }

/** Opens a creation over the page of its quest. */
export function useCreationSlides(questId: string) {
  const { pathname } = useLocation()
  const { newModal } = useModal(FULL_SCREEN)
  return (cardUrl: string) =>
    newModal(({ close }) => <CreationSlides cardUrl={cardUrl} questId={questId} returnUrl={pathname} goBack={close} />, {
      className: 'full-height',
    })
}

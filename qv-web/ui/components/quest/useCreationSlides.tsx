import { useLocation } from 'react-router'
import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { CreationSlides } from './CreationSlides'

/** Opens a creation over the page of its quest. */
export function useCreationSlides(questId: string) {
  const { pathname } = useLocation()
  const { newModal } = useModal(FULL_SCREEN)
  return (cardUrl: string) =>
    newModal(({ close }) => <CreationSlides cardUrl={cardUrl} questId={questId} returnUrl={pathname} goBack={close} />, {
      className: 'full-height',
    })
}

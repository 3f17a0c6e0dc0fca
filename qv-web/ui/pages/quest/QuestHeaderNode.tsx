import { useTranslation } from 'react-i18next'
import type { QuestState } from '../../components/quest/questState'
import { getMainNodeClass, getRoadPicture, type NodeLook } from '../../components/quest/road/roadLook'
import { PlusIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { QuestCreationsModal } from './QuestCreationsModal'

interface QuestHeaderNodeProps extends Pick<QuestState, 'questId' | 'creations' | 'creationsState'> {
  title?: string | null
  settings?: NodeLook
  className?: string | false
  isComplete?: boolean
  /** Whether this is the user's next step: something to build, or the rewards of a finished quest. */
  isNext?: boolean
}

/** Opens the quest's creations and, when it is finished, its rewards. */
export function QuestHeaderNode(props: QuestHeaderNodeProps) {
  const { title, settings, className, questId, creations, creationsState, isComplete = false, isNext = false } = props
  const { t } = useTranslation()
  const { newModal } = useModal({ desktop: ModalType.Center, mobile: ModalType.FullScreen })
  const picture = getRoadPicture(settings?.icon, title)
  const open = () =>
    newModal(<QuestCreationsModal {...{ questId, creations, creationsState, isComplete }} />, {
      hideButton: true,
      sectionClassName: 'full-screen-modal-transparent-bg',
    })
  return (
    <div className={`${getMainNodeClass(settings, className)} ${isNext ? 'next-step' : ''}`.trimEnd()}>
      <button
        type="button"
        className="new-node creation-btn"
        aria-label={isComplete ? t('common:quest.rewards', 'What you earned') : t('common:quest.build', 'What do you want to build?')}
        onClick={open}
      >
        {picture ? <Picture url={picture} disableLink resolutions={[160, 320, 640]} /> : <PlusIcon size={48} strokeWidth={2} />}
      </button>
    </div>
  )
}

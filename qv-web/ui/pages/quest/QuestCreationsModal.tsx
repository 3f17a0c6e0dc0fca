import '@fontsource/mouse-memoirs/400.css'
import { useTranslation } from 'react-i18next'
import { CreationThumb } from '../../components/quest/CreationThumb'
import { getCreationImage, type QuestCreation, type QuestState } from '../../components/quest/questState'
import { useCreation } from '../../components/quest/useCreation'
import { useCreationSlides } from '../../components/quest/useCreationSlides'
import { CloseIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import '../../components/quest/completion.css'
import './QuestCreationsModal.css'
import { QuestRewards } from './QuestRewards'

interface QuestCreationsModalProps extends Pick<QuestState, 'questId' | 'creations' | 'creationsState'> {
  isComplete?: boolean
}

/** What can be built in a quest and, when it is finished, its rewards. */
export function QuestCreationsModal({ questId, creations, creationsState, isComplete = false }: QuestCreationsModalProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const openCreation = useCreationSlides(questId)
  const isBuilt = ({ _id }: QuestCreation) => creationsState.some((state) => state.creation?._id === _id && state.isComplete)
  // Creations that were added after the quest was finished can still be built.
  const available = isComplete ? creations.filter((creation) => !isBuilt(creation)) : creations
  const choose = (url: string) => {
    closeModal()
    openCreation(url)
  }
  return (
    <div className={`completion-modal-wrapper ${isComplete ? 'is-complete' : ''}`.trimEnd()}>
      <h1 className="adv-selector-title">
        {isComplete ? (
          'Congratulations!'
        ) : (
          <>
            What do you
            <br /> want to build?
          </>
        )}
      </h1>
      <div className="adv-selector-advs-container">
        {isComplete && <QuestRewards questId={questId} />}
        {!isComplete && creations.length === 0 && <h2>{t('common:quest.nothing_to_build', 'There is nothing to build on this quest.')}</h2>}
        {available.map((creation) => (
          <CreationChoice key={creation._id} {...{ creation, questId, creationsState }} onChoose={() => choose(creation.url ?? '')} />
        ))}
      </div>
      <button type="button" className="adv-selector-btn" aria-label={t('common:close', 'Close')} onClick={closeModal}>
        <CloseIcon size={28} strokeWidth={3} />
      </button>
    </div>
  )
}

interface CreationChoiceProps extends Pick<QuestState, 'questId' | 'creationsState'> {
  creation: QuestCreation
  onChoose(): void
}

function CreationChoice({ creation, questId, creationsState, onChoose }: CreationChoiceProps) {
  // Preloads the creation, so that its slides open at once.
  useCreation({ url: creation.url ?? '', questId })
  const state = creationsState.find((entry) => entry.creation?._id === creation._id)
  return (
    <button type="button" className="adv-selector-item" onClick={onChoose}>
      <CreationThumb
        foreground={state ? getCreationImage(creation, state) : creation.creationItems?.silhouetteImage}
        background={creation.media?.thumb}
        title={creation.title}
      />
    </button>
  )
}

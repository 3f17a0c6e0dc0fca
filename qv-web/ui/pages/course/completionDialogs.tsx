import '@fontsource/mouse-memoirs/400.css'
import { safeReturnTo, withQuery } from 'qv-core/config/urls'
import type { SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import { playChime } from 'qv-core/services/chime'
import { type ReactNode, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { CreationProgressBar, PROGRESS_GREEN } from '../../components/quest/CreationProgressBar'
import '../../components/quest/completion.css'
import { QUEST_COMPLETE_ANIMATION } from '../../components/quest/drawings'
import { countCreationLevels, getCreationImage } from '../../components/quest/questState'
import { ResourceIcon } from '../../components/quest/ResourceIcon'
import { LEVEL_REWARD, SKILL_RESOURCES } from '../../components/quest/skillResources'
import { useCreation } from '../../components/quest/useCreation'
import { getSingleParam } from '../../components/quest/useGoBack'
import { SPINNER_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { ArrowRightIcon, CloseIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'
import { useModal } from '../../dsc/overlay/useModal'
import { DscButton } from '../../dsc/pager/DscButton'
import './completionDialogs.css'

export const CompletionLoadingModal = ({ message }: { message: string }) => (
  <div className="completion-modal-wrapper">
    <div className="adv-selector-advs-container">
      <LottieAnimation lottieData={SPINNER_ANIMATION} width="200" height="200" customStyle={{ opacity: 1, borderRadius: '50%' }} />
      <h2 role="status">{message}</h2>
    </div>
  </div>
)

interface LevelModalProps {
  goBack(): void
  questId: string
  creationId: string
  resource?: SkillResource | null
}

/** Congratulates the user on finishing a level in a quest's course. */
export function LevelCompleteModal(props: LevelModalProps) {
  const { card, creation } = useCreation({ id: props.creationId, questId: props.questId })
  const { search } = useLocation()
  const navigate = useNavigate()
  const { closeAllModals } = useModal()
  useEffect(playChime, [])

  const next = creation && !creation.isComplete && card?.creationItems?.levels?.[(creation.level ?? 1) - 1]
  function openNext() {
    navigate(withQuery(safeReturnTo(getSingleParam('returnTo', search), '/home'), { creation: card?.url }))
    closeAllModals()
  }
  return (
    <LevelModal {...props} heading="Great Job!" text="You earned" isNew>
      {next && (
        <DscButton type="medium" className="completion bottom-right-btn" onClick={openNext}>
          {next.title}
          <ArrowRightIcon strokeWidth={3} />
        </DscButton>
      )}
    </LevelModal>
  )
}

export const LevelAlreadyCompleteModal = (props: LevelModalProps) => (
  <LevelModal {...props} heading="You already completed this level!" text="When you did, you earned" />
)

interface LevelModalFrameProps extends LevelModalProps {
  heading: string
  text: string
  /** Whether the level has just been finished, which is celebrated with confetti. */
  isNew?: boolean
  children?: ReactNode
}

function LevelModal({ goBack, questId, creationId, resource, heading, text, isNew = false, children }: LevelModalFrameProps) {
  const { t } = useTranslation()
  const { closeAllModals } = useModal()
  const { card, creation } = useCreation({ id: creationId, questId })
  const look = resource && SKILL_RESOURCES[resource]
  function leave() {
    goBack()
    closeAllModals()
  }
  return (
    <div className="completion-modal-wrapper">
      {isNew && (
        <div className="completion-confetti">
          <LottieAnimation lottieData={QUEST_COMPLETE_ANIMATION} width="100%" height="100%" customStyle={{ opacity: 1 }} />
        </div>
      )}
      {card && (
        <div className="adv-selector-container completion-modal">
          <h1 className="adv-selector-title">{card.title}</h1>
          <div className="creation-display fadein-delay">
            <Picture url={getCreationImage(card, creation)} resolutions={[160, 320, 640]} disableLink />
            <CreationProgressBar value={(creation?.level ?? 1) - 1} levels={countCreationLevels(card)} numberColor={PROGRESS_GREEN} />
          </div>
        </div>
      )}
      <div className="adv-selector-advs-container completion-content">
        <h2>{heading}</h2>
        {look && (
          <>
            <ResourceIcon type={resource} quantity={LEVEL_REWARD} color={look.color} />
            <p>{text}</p>
            <p className="resource-txt">{look.adjective} Skill Resources</p>
          </>
        )}
      </div>
      <div className="adv-selector-btn-wrap">
        <button type="button" className="adv-selector-btn" aria-label={t('common:close', 'Close')} onClick={leave}>
          <CloseIcon size={28} strokeWidth={3} />
        </button>
        {children}
      </div>
    </div>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { CARD_CREATION } from '../../components/card/cardTypes'
import { useAction } from '../../components/generic/useAction'
import type { CreationState, NextStep } from '../../components/quest/questState'
import { RoadNodeFrame } from '../../components/quest/road/RoadNodeFrame'
import type { NodeLook } from '../../components/quest/road/roadLook'
import {
  getNodeCard,
  getNodeDisplayInfo,
  getNodeLink,
  isStoryNode,
  isSurveyOrCreationNode,
  type RoadNode,
} from '../../components/quest/road/roadNodes'
import { useCreationSlides } from '../../components/quest/useCreationSlides'
import { useQuestProgress } from '../../components/quest/useQuestProgress'
import { useModal } from '../../dsc/overlay/useModal'
import { QuestNodeContent } from './QuestNodeContent'
import { QuestNodeInfo } from './QuestNodeInfo'

interface QuestNodeViewProps {
  node: RoadNode
  settings?: NodeLook
  creationsState: CreationState[]
  questId?: string
  nextStep?: NextStep
}

/** A stop that the user has reached in a quest. */
export function QuestNodeView({ node, settings, creationsState, questId = '', nextStep }: QuestNodeViewProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal } = useModal()
  const openCreation = useCreationSlides(questId)
  const { completeNode } = useQuestProgress(questId)
  const url = node.alias?.url ?? ''
  const [finish] = useAction(() => completeNode(url))
  const info = getNodeDisplayInfo(node, t, currentUser)
  if (!info) return null

  const isNext = typeof nextStep === 'object' && nextStep?.url === url

  function open() {
    const card = getNodeCard(node)
    if (card?.type === CARD_CREATION && card.url) return openCreation(card.url)
    if (isSurveyOrCreationNode(node)) return navigate(getNodeLink(node, pathname, questId))
    const content = newModal(<QuestNodeContent node={node} completeNode={leave} isNext={isNext} />, {
      className: 'no-top-padding no-bottom-padding white-notch low-z full-height',
      hideButton: isStoryNode(node),
      // A story counts as seen, however it is closed.
      onClose: isStoryNode(node) ? () => finish() : undefined,
    })
    function leave() {
      finish()
      content.close()
    }
  }
  return (
    <RoadNodeFrame node={node} info={info} look={settings} onOpen={open} className={isNext ? 'next-step' : ''}>
      {node.showMetaInformation && <QuestNodeInfo node={node} title={info.customTitle} creationsState={creationsState} />}
    </RoadNodeFrame>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { RoadNodeContent } from '../../components/quest/road/RoadNodeContent'
import { RoadNodeFrame } from '../../components/quest/road/RoadNodeFrame'
import type { NodeLook } from '../../components/quest/road/roadLook'
import { getNodeDisplayInfo, getNodeLink, isStoryNode, isSurveyOrCreationNode, type RoadNode } from '../../components/quest/road/roadNodes'
import { useModal } from '../../dsc/overlay/useModal'

interface RainbowRoadNodeViewProps {
  node: RoadNode
  settings?: NodeLook | null
}

/** A stop of a road, shown without the user's progress. */
export function RainbowRoadNodeView({ node, settings }: RainbowRoadNodeViewProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal } = useModal()
  const info = getNodeDisplayInfo(node, t, currentUser)
  if (!info) return null

  function open() {
    if (isSurveyOrCreationNode(node)) navigate(getNodeLink(node, pathname))
    else newModal(<RainbowRoadNodeContent node={node} />, { className: 'no-top-padding white-notch low-z', hideButton: isStoryNode(node) })
  }
  return (
    <RoadNodeFrame node={node} info={info} look={settings} onOpen={open}>
      {node.showMetaInformation && <strong className="node-title">{info.customTitle}</strong>}
    </RoadNodeFrame>
  )
}

export function RainbowRoadNodeContent({ node }: Pick<RainbowRoadNodeViewProps, 'node'>) {
  const { closeModal } = useModal()
  return <RoadNodeContent node={node} onStoryEnd={closeModal} />
}

import { CARD_CREATION } from '../../components/card/cardTypes'
import { CreationProgressBar, PROGRESS_GREEN } from '../../components/quest/CreationProgressBar'
import { type CreationState, countCreationLevels, getCreationImage } from '../../components/quest/questState'
import { getNodeCard, type RoadNode } from '../../components/quest/road/roadNodes'
import { Picture } from '../../dsc/image/Picture'

interface QuestNodeInfoProps {
  node: RoadNode
  title: string
  creationsState: CreationState[]
}

/** The name of a stop and, for a creation, the user's progress. */
export function QuestNodeInfo({ node, title, creationsState }: QuestNodeInfoProps) {
  const item = getNodeCard(node)
  if (node.alias?.__typename !== 'AliasItem') return null
  const isCreation = node.alias.type === CARD_CREATION
  const state = creationsState.find(({ creation }) => creation?._id === item?._id)
  const level = state?.level ?? 1
  return (
    <div className="quest-node-info">
      <div className="quest-node-row">
        {isCreation && <Picture url={getCreationImage(item, state)} className="quest-node-creation" disableLink />}
        <div>
          <h2>{title}</h2>
          {isCreation &&
            (level > 1 ? (
              <CreationProgressBar value={level - 1} levels={countCreationLevels(item)} numberColor={PROGRESS_GREEN} />
            ) : (
              <p>Get Started!</p>
            ))}
        </div>
      </div>
      <h2 className="quest-node-start">{title}</h2>
    </div>
  )
}

import { useTranslation } from 'react-i18next'
import { CARD_STORY } from '../../components/card/cardTypes'
import { RoadNodeContent } from '../../components/quest/road/RoadNodeContent'
import { getNodeCard, type RoadNode } from '../../components/quest/road/roadNodes'
import { DscButton } from '../../dsc/pager/DscButton'

interface QuestNodeContentProps {
  node: RoadNode
  completeNode(): void
  /** The quest goes on from here. */
  isNext?: boolean
}

/** What a stop shows. A story is done at its end; of anything else the person says so. */
export function QuestNodeContent({ node, completeNode, isNext = false }: QuestNodeContentProps) {
  const { t } = useTranslation()
  return (
    <>
      <RoadNodeContent node={node} onStoryEnd={completeNode} />
      {isNext && getNodeCard(node)?.type !== CARD_STORY && (
        <footer className="quest-node-done">
          <DscButton type="medium" onClick={completeNode}>
            {t('common:quest.go_on', 'Done, on we go')}
          </DscButton>
        </footer>
      )}
    </>
  )
}

import { useTranslation } from 'react-i18next'
import { RoadNodeContent } from '../../components/quest/road/RoadNodeContent'
import { isStoryNode, type RoadNode } from '../../components/quest/road/roadNodes'
import { DscButton } from '../../dsc/pager/DscButton'

interface QuestNodeContentProps {
  node: RoadNode
  completeNode(): void
  /** Whether the quest continues at this stop. */
  isNext?: boolean
}

/** The content of a stop. A story is completed at its end, everything else by a button. */
export function QuestNodeContent({ node, completeNode, isNext = false }: QuestNodeContentProps) {
  const { t } = useTranslation()
  return (
    <>
      <RoadNodeContent node={node} onStoryEnd={completeNode} />
      {isNext && !isStoryNode(node) && (
        <footer className="quest-node-done">
          <DscButton type="medium" onClick={completeNode}>
            {t('common:quest.go_on', 'Done, on we go')}
          </DscButton>
        </footer>
      )}
    </>
  )
}

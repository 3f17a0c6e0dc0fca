import { useTranslation } from 'react-i18next'
import { RoadNodeContent } from '../../components/quest/road/RoadNodeContent'
import { isStoryNode, type RoadNode } from '../../components/quest/road/roadNodes'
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

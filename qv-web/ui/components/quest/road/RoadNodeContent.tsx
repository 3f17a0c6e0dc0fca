import { CARD_CHAPTER, CARD_STORY } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import { ContentCardView } from '../../card/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { Group } from '../../group/group'
import { GroupDashboardView } from '../../group/screens'
import { ProfileQuickView } from '../../social/screens'
import { QuestStoryViewer } from './QuestStoryViewer'
import type { CardPermissions, RoadNode } from './roadNodes'

const ChapterModalView = lazyScreen(() => import('./ChapterModalView'))

interface RoadNodeContentProps {
  node: Pick<RoadNode, 'alias'>
  onStoryEnd(): void
}

/** What a stop shows when it is opened. */
export function RoadNodeContent({ node: { alias }, onStoryEnd }: RoadNodeContentProps) {
  switch (alias?.__typename) {
    case 'AliasItem': {
      const card = alias.item as (ContentCard & CardPermissions) | null | undefined
      if (!card) return null
      if (card.type === CARD_CHAPTER) return <ChapterModalView chapter={card} />
      if (card.type === CARD_STORY) return <QuestStoryViewer card={card} onAllStoriesEnd={onStoryEnd} />
      return (
        <div className="road-post">
          <ContentCardView card={card} />
        </div>
      )
    }
    case 'GroupAliasHandle':
      // The dashboard loads the other fields itself.
      return alias.group && <GroupDashboardView group={alias.group as Group} inModal />
    case 'UserAliasHandle':
      return alias.user && <ProfileQuickView user={alias.user} />
    default:
      return null
  }
}

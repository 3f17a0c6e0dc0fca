import { CardList } from '../../card/CardList'
import { ContentCardView } from '../../card/ContentCardView'
import type { ContentCard } from '../../card/contentCard'

interface PostListProps {
  cards: readonly ContentCard[]
  showReferenceHeader?: boolean
}

/** Posts one below the other, each as its own chapter shows it. */
export const PostList = ({ cards, showReferenceHeader }: PostListProps) => (
  <CardList cards={cards}>
    {(card) => (
      <ContentCardView
        card={card}
        showReferenceHeader={showReferenceHeader}
        chapterSettings={card.reference?.chapterSource?.library_settings}
        voteSettings={card.reference?.chapterSource?.vote_settings}
      />
    )}
  </CardList>
)

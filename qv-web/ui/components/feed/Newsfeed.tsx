import { CardList } from '../card/CardList'
import { ContentCardView } from '../card/ContentCardView'
import type { ContentCard } from '../card/contentCard'

interface NewsfeedProps {
  cards: readonly ContentCard[]
  /** Says above each card where it was posted. */
  showReferenceHeader?: boolean
  /** Nothing follows the cards on their page. */
  endsPage?: boolean
}

/** Cards from many places, each as its own chapter shows it. */
export const Newsfeed = ({ cards, showReferenceHeader, endsPage }: NewsfeedProps) => (
  <CardList cards={cards}>
    {(card, index) => (
      <ContentCardView
        card={card}
        showReferenceHeader={showReferenceHeader}
        isLast={endsPage && index === cards.length - 1}
        chapterSettings={card.reference?.chapterSource?.library_settings}
      />
    )}
  </CardList>
)

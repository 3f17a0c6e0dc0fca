import { CardList } from '../card/CardList'
import { ContentCardView } from '../card/ContentCardView'
import type { ContentCard } from '../card/contentCard'

interface NewsfeedProps {
  cards: readonly ContentCard[]
  /** Says above each card where it was posted. */
  showReferenceHeader?: boolean
}

/** Cards from many places, each as its own chapter shows it. */
export const Newsfeed = ({ cards, showReferenceHeader }: NewsfeedProps) => (
  <CardList cards={cards}>
    {(card) => (
      <ContentCardView
        card={card}
        showReferenceHeader={showReferenceHeader}
        chapterSettings={card.reference?.chapterSource?.library_settings}
      />
    )}
  </CardList>
)

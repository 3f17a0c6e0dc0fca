import { useCallback } from 'react'
import { CardList } from '../card/CardList'
import { ContentCardView } from '../card/ContentCardView'
import type { ContentCard } from '../card/contentCard'

interface NewsfeedProps {
  cards: readonly ContentCard[]
  /** Shows above each card where it was posted. */
  showReferenceHeader?: boolean
  /** Nothing follows the cards on the page. */
  endsPage?: boolean
}

/** Cards from several chapters, each shown with the settings of its own chapter. */
export function Newsfeed({ cards, showReferenceHeader, endsPage }: NewsfeedProps) {
  const last = endsPage ? cards.at(-1)?._id : undefined
  const renderCard = useCallback(
    (card: ContentCard) => (
      <ContentCardView
        card={card}
        showReferenceHeader={showReferenceHeader}
        isLast={card._id === last}
        chapterSettings={card.reference?.chapterSource?.library_settings}
      />
    ),
    [showReferenceHeader, last],
  )
  return <CardList cards={cards}>{renderCard}</CardList>
}

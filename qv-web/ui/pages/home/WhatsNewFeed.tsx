import type { ContentCard } from '../../components/card/contentCard'
import { useCardReceipts } from '../../components/card/footer/useCardReceipts'
import { Newsfeed } from '../../components/feed/Newsfeed'

/** The latest cards. They count as read once they have been on screen. */
export function WhatsNewFeed({ cards }: { cards: readonly ContentCard[] }) {
  const receipts = useCardReceipts(cards.map(({ _id }) => _id))
  return (
    <section ref={receipts}>
      <Newsfeed cards={cards} showReferenceHeader />
    </section>
  )
}

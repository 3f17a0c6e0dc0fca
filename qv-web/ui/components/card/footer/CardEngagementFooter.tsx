import type { ReactNode } from 'react'
import { VOTE_TYPES } from '../../voting/voteTypes'
import { CardAge } from './CardAge'
import './CardEngagementFooter.css'
import type { CardContext, CardPresentation } from '../cardPresentation'
import type { ContentCard } from '../contentCard'
import { getEngagementModules } from './engagementModules'

interface CardEngagementFooterProps {
  card: ContentCard
  context: Pick<CardContext, 'chapterSettings' | 'voteSettings'>
  presentation: CardPresentation
  menu: ReactNode
}

/** The buttons and the menu below a card. */
export function CardEngagementFooter({ card, context, presentation, menu }: CardEngagementFooterProps) {
  const { chapterSettings, voteSettings } = context
  const modules = presentation.voteType === VOTE_TYPES.LEADERBOARD ? [] : getEngagementModules(presentation.engagementTypes)
  return (
    <footer className="card-engagement-footer">
      {modules.map(({ id, Button }) => (
        <Button key={id} card={card} context={{ chapterSettings, voteSettings }} />
      ))}
      <span className="card-engagement-end">
        {presentation.showsAge && <CardAge date={card.date} />}
        {menu}
      </span>
    </footer>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { memo, type ReactNode, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { MoreIcon } from '../../dsc/icons'
import { TagChip } from '../../dsc/input/TagChip'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { lazyScreen } from '../generic/lazyScreen'
import type { VoteOrNext } from '../voting/useCardVote'
import { VOTE_TYPES } from '../voting/voteTypes'
import { BookmarkIndicator } from './BookmarkIndicator'
import { CardEngagementFooter } from './CardEngagementFooter'
import { CardTopRightMenu } from './CardTopRightMenu'
import './ContentCardView.css'
import { getCardKind } from './cardKinds'
import { type CardPlace, getCardPresentation } from './cardPresentation'
import { isCardHidden } from './cardVisibility'
import type { ContentCard } from './contentCard'
import { ReferenceHeader } from './ReferenceHeader'
import type { ActiveQuery } from './screens'

const CardListViewItem = lazyScreen(() => import('./CardListViewItem'))
const CardVotingWidget = lazyScreen(() => import('../voting/CardVotingWidget'))

export interface ContentCardViewProps extends Omit<CardPlace, 'isBallot'> {
  card: ContentCard
  /** The list that shows the card. */
  activeQuery?: ActiveQuery
  /** The card's place in a leaderboard. */
  rank?: number
  /** The card is one of many to be voted on, one after the other; called after a vote and for a skip. */
  voteOrNextFunction?: VoteOrNext
  /** The vote stands above the card. */
  voteBooth?: boolean
  hideTags?: boolean
  showBookmark?: boolean
  /** In a list, what leads straight to its content. */
  externalLinkTypes?: readonly string[]
  maxWidth?: number
  /** In place of the buttons below the card. */
  customFooter?: ReactNode
  className?: string
  onLoad?(): void
}

/** One card of any kind, wherever cards are shown. */
export const ContentCardView = memo(function ContentCardView(props: ContentCardViewProps) {
  return isCardHidden(props.card) ? null : <VisibleCard {...props} />
})

function VisibleCard(props: ContentCardViewProps) {
  const { card, activeQuery, chapterSettings, maxWidth = 600, className = '', onLoad } = props
  const { currentUser } = useCurrentUser()
  const [hasRevealed, setHasRevealed] = useState(false)
  const kind = getCardKind(card)
  const place = { ...props, isBallot: Boolean(props.voteOrNextFunction) }
  const look = getCardPresentation(card, kind, place, { isLoggedIn: Boolean(currentUser), hasRevealed })
  const { displaySocialHeader, voteType } = look
  useLoadReport(kind.reportsLoading || look.isRow ? undefined : onLoad)

  const shared = { card, chapterSettings, displaySocialHeader, onLoad }
  const menu = !look.hideMenu && (
    <CardTopRightMenu
      card={card}
      activeQuery={activeQuery}
      chapterSettings={chapterSettings}
      isOnPicture={look.hideEngagement && look.hasMenuOnPicture}
    />
  )
  const vote = voteType !== VOTE_TYPES.NO_VOTING && <CardVotingWidget {...props} voteType={voteType} />
  const tags = (!props.hideTags && card.tags?.results) || []

  return (
    <div className={`content-card-wrapper ${className}`.trimEnd()}>
      {props.voteBooth && vote && <VoteBooth skip={() => props.voteOrNextFunction?.({ data: null })}>{vote}</VoteBooth>}
      <article
        className={`content-card-container ${kind.isBare ? 'bare' : ''} ${card.isArchived ? 'archived' : ''} ${look.isFlagged ? 'flagged' : ''}`}
      >
        {props.showBookmark !== false && <BookmarkIndicator isBookmarked={card.isBookmarked} />}
        {props.showReferenceHeader && <ReferenceHeader source={card} />}
        {look.hideEngagement && menu && <div className="card-menu-corner">{menu}</div>}
        <ErrorBoundary>
          {look.isFlagged ? (
            <FlaggedNotice reveal={() => setHasRevealed(true)} />
          ) : look.isRow ? (
            <CardListViewItem {...props} displaySocialHeader={displaySocialHeader} />
          ) : (
            <kind.body {...shared} maxWidth={maxWidth} />
          )}
        </ErrorBoundary>
        {tags.length > 0 && (
          <div className="card-tags">
            {tags.map((tag) => (
              <TagChip key={tag._id} tag={tag} />
            ))}
          </div>
        )}
        {!props.voteBooth && vote && <div className="card-vote">{vote}</div>}
        {props.customFooter ?? (!look.hideEngagement && menu && <CardEngagementFooter card={card} place={props} look={look} menu={menu} />)}
      </article>
    </div>
  )
}

/** For bodies that are there as soon as they are drawn. */
function useLoadReport(onLoad: (() => void) | undefined) {
  useEffect(() => {
    if (!onLoad) return
    const timer = setTimeout(onLoad, 1)
    return () => clearTimeout(timer)
  }, [onLoad])
}

function FlaggedNotice({ reveal }: { reveal(): void }) {
  const { t } = useTranslation()
  return (
    <div className="card-flagged">
      <em>
        {t(
          'common:imports.qvWeb.ui.components.card.contentCard.flagged_content_moderation',
          'This was reported and waits for somebody to look at it.',
        )}
      </em>
      <button type="button" className="dropdown-dots" aria-label="Show Media" title="Show Media" onClick={reveal}>
        <MoreIcon />
      </button>
    </div>
  )
}

function VoteBooth({ skip, children }: { skip(): void; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="card-vote-booth">
      <h3>{t('common:imports.qvWeb.ui.components.voting.vote_heading', 'Vote')}</h3>
      {children}
      <button type="button" className="engagement-button" onClick={skip}>
        {t('common:imports.qvWeb.ui.components.voting.skip_vote', 'Skip')}
      </button>
    </div>
  )
}

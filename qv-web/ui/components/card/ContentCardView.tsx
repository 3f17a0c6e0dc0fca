import { useCurrentUser } from 'qv-core/client/currentUser'
import { compact } from 'qv-core/utilities/objects'
import { memo, type ReactNode, useState } from 'react'
import { TagChip } from '../../dsc/input/TagChip'
import { ChapterResources } from '../chapter/screens'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { lazyScreen } from '../generic/lazyScreen'
import { CardVotingWidget } from '../voting/screens'
import type { VoteOrNext } from '../voting/useCardVote'
import { VoteBooth } from '../voting/VoteBooth'
import { VOTE_TYPES } from '../voting/voteTypes'
import { BookmarkIndicator } from './BookmarkIndicator'
import { CardEngagementFooter } from './footer/CardEngagementFooter'
import { CardTopRightMenu } from './menu/CardTopRightMenu'
import './ContentCardView.css'
import { type CardKind, getCardKind } from './cardKinds'
import { type CardContext, type CardPresentation, getCardPresentation } from './cardPresentation'
import { isCardHidden } from './cardVisibility'
import type { ContentCard } from './contentCard'
import { FlaggedNotice } from './FlaggedNotice'
import { HiddenByReportsNotice } from './HiddenByReportsNotice'
import { ReferenceHeader } from './ReferenceHeader'
import type { ActiveQuery } from './screens'
import { useLoadNotification } from './useLoadNotification'

const CardListViewItem = lazyScreen(() => import('./CardListViewItem'))

export interface ContentCardViewProps extends Omit<CardContext, 'isBallot'> {
  card: ContentCard
  /** The query of the list that contains the card. */
  activeQuery?: ActiveQuery
  /** The card's position in a leaderboard. */
  rank?: number
  /** Set when the user votes on many cards one after the other. Called after each vote or skip. */
  voteOrNextFunction?: VoteOrNext
  /** Shows the voting buttons above the card instead of inside it. */
  voteBooth?: boolean
  hideTags?: boolean
  showBookmark?: boolean
  /** Card types that link directly to their content when shown as a row. */
  externalLinkTypes?: readonly string[]
  maxWidth?: number
  /** Set if the caller already shows the card's content above this component. */
  hideContent?: boolean
  /** Replaces the buttons below the card. */
  customFooter?: ReactNode
  className?: string
  /** The card is the last thing on its page. */
  isLast?: boolean
  onLoad?(): void
}

/** Shows a card of any type. */
export const ContentCardView = memo(function ContentCardView(props: ContentCardViewProps) {
  return isCardHidden(props.card) ? null : <VisibleCard {...props} />
})

function VisibleCard(props: ContentCardViewProps) {
  const { card, activeQuery, chapterSettings, voteSettings, rank, voteOrNextFunction, voteBooth, className = '' } = props
  const { currentUser } = useCurrentUser()
  const [hasRevealed, setHasRevealed] = useState(false)
  const kind = getCardKind(card)
  const context = { ...props, isBallot: Boolean(voteOrNextFunction) }
  const presentation = getCardPresentation(card, kind, context, { isLoggedIn: Boolean(currentUser), hasRevealed })
  const { voteType, hideEngagement } = presentation

  const menu = !presentation.hideMenu && (
    <CardTopRightMenu {...{ card, activeQuery, chapterSettings }} isOnPicture={hideEngagement && presentation.hasMenuOnPicture} />
  )
  const vote = voteType !== VOTE_TYPES.NO_VOTING && <CardVotingWidget {...{ card, voteType, rank, voteOrNextFunction, voteBooth }} />
  const footer = !hideEngagement && menu && (
    <CardEngagementFooter card={card} context={{ chapterSettings, voteSettings }} presentation={presentation} menu={menu} />
  )
  const stateClasses = [
    kind.hasNoFrame && !presentation.isRow && 'bare',
    card.isArchived && 'archived',
    presentation.isFlagged && 'flagged',
  ]

  return (
    <div className={`content-card-wrapper ${className}`}>
      {voteBooth && vote && <VoteBooth skip={() => voteOrNextFunction?.({ data: null })}>{vote}</VoteBooth>}
      <article className={compact(['content-card-container', ...stateClasses]).join(' ')}>
        {props.showBookmark !== false && <BookmarkIndicator isBookmarked={card.isBookmarked} />}
        {props.showReferenceHeader && <ReferenceHeader source={card} />}
        {hideEngagement && menu && <div className="card-menu-corner">{menu}</div>}
        {card.isHiddenByReports && <HiddenByReportsNotice url={card.url} />}
        <ErrorBoundary isEmbedded>
          {presentation.isFlagged ? (
            <FlaggedNotice reveal={() => setHasRevealed(true)} />
          ) : (
            !props.hideContent && <CardContent {...props} kind={kind} presentation={presentation} />
          )}
        </ErrorBoundary>
        {!props.hideTags && <CardTags tags={card.tags} />}
        {presentation.hasResources && <ChapterResources card={card} voteSettings={voteSettings} />}
        {!voteBooth && vote && <div className="card-vote">{vote}</div>}
        {props.customFooter ?? footer}
      </article>
    </div>
  )
}

interface CardContentProps extends ContentCardViewProps {
  kind: CardKind
  presentation: CardPresentation
}

function CardContent({ kind, presentation, ...props }: CardContentProps) {
  const { card, chapterSettings, maxWidth = 600, onLoad, isLast } = props
  const { displaySocialHeader, isRow } = presentation
  useLoadNotification(onLoad, !isRow && !kind.reportsLoading)

  if (isRow) return <CardListViewItem {...props} displaySocialHeader={displaySocialHeader} />
  return <kind.body {...{ card, chapterSettings, displaySocialHeader, maxWidth, onLoad, isLast }} media={kind.media} />
}

function CardTags({ tags }: Pick<ContentCard, 'tags'>) {
  if (!tags?.results?.length) return null
  return (
    <div className="card-tags">
      {tags.results.map((tag) => (
        <TagChip key={tag._id} tag={tag} />
      ))}
    </div>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ContentCardView } from '../card/ContentCardView'
import type { ContentCard } from '../card/contentCard'
import { useFetchCard } from '../card/useFetchCard'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import { CommentBlock } from './CommentBlock'
import { commentDraft, NewCommentForm } from './CommentForm'
import './CommentsDrawer.css'
import { MoreCommentsButton } from './MoreCommentsButton'
import { useCardComments } from './useCardComments'
import { NO_COMMENTS, useRetainedComments } from './useRetainedComments'
import { useTargetComment } from './useTargetComment'

interface CommentsDrawerOptions {
  card?: ContentCard
  cardUrl?: string | null
  /** The comment to scroll to, shown with its replies. */
  commentId?: string | null
  /** The reply to scroll to. */
  replyId?: string | null
}

/** Shows a card and its comments in the right sidebar. */
export default function CommentsDrawer({ options }: SidebarPanelProps<CommentsDrawerOptions>) {
  const { card } = options
  const cardUrl = options.cardUrl ?? card?.url ?? ''
  // The key resets the component, so that drafts don't move to another card.
  return <CardWithComments key={cardUrl} cardUrl={cardUrl} givenCard={card} targetId={options.commentId} replyId={options.replyId} />
}

interface CardWithCommentsProps {
  cardUrl: string
  givenCard?: ContentCard
  targetId?: string | null
  replyId?: string | null
}

function CardWithComments({ cardUrl, givenCard, targetId, replyId }: CardWithCommentsProps) {
  const { t } = useTranslation('card')
  const { currentUser } = useCurrentUser()
  const fetched = useFetchCard(givenCard ? undefined : cardUrl)
  const { comments, isUnavailable, hasMore, fetchOlder, error, refetch } = useCardComments(cardUrl)
  const shown = useRetainedComments(comments ?? NO_COMMENTS)
  const olderTarget = useTargetComment(targetId, comments)
  const card = givenCard ?? fetched.data?.cardByUrl

  if (isUnavailable)
    return (
      <>
        <EmptyState type="error" declaration={t('gone', 'This no longer exists, or you have no access to it.')} />
        {currentUser && commentDraft(currentUser._id, cardUrl).getState().draft.message.trim() && <NewCommentForm cardUrl={cardUrl} />}
      </>
    )
  if (!comments && error) return <LoadFailure error={error} retry={refetch} />
  if (!comments) return <LoadingIndicator shape="rows" />

  // Includes replies, like the count on the card's button.
  const count = comments[0]?.stream?.commentCount ?? comments.length
  const { library_settings, vote_settings } = card?.reference?.chapterSource ?? {}
  return (
    <div className={`comments-flex-container ${count > 0 ? '' : 'empty'}`}>
      <div className="comments-scroll-container">
        <div className="comments-content">
          {!card && fetched.error && <LoadFailure error={fetched.error} retry={fetched.refetch} />}
          {card && (
            <ContentCardView
              card={card}
              viewType="fullview"
              showReferenceHeader
              hideTopRightDropdown
              chapterSettings={library_settings}
              voteSettings={vote_settings}
              className="comments-card"
            />
          )}
          {olderTarget && (
            <ol className="comments-thread-list-container">
              <CommentBlock comment={olderTarget} cardUrl={cardUrl} isTarget replyId={replyId} />
            </ol>
          )}
          {hasMore ? (
            <MoreCommentsButton fetchOlder={fetchOlder} />
          ) : (
            <p className="comment-span">{count === 1 ? '1 comment' : `${count} comments`}</p>
          )}
          <ol className="comments-thread-list-container">
            {shown.toReversed().map(({ comment, isDeleted }) => (
              <CommentBlock
                key={`${comment._id} ${comment._id === targetId}`}
                comment={comment}
                isDeleted={isDeleted}
                cardUrl={cardUrl}
                isTarget={comment._id === targetId}
                replyId={comment._id === targetId ? replyId : undefined}
              />
            ))}
          </ol>
        </div>
      </div>
      <div className="comments-bottom-container">
        <NewCommentForm cardUrl={cardUrl} />
      </div>
    </div>
  )
}

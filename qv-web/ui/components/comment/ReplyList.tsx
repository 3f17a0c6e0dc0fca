import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { isPhoneLayout } from '../../dsc/style/layout'
import { CommentRow } from './CommentRow'
import { MoreCommentsButton } from './MoreCommentsButton'
import type { useReplies } from './useReplies'
import { useRetainedComments } from './useRetainedComments'
import { useTargetComment } from './useTargetComment'

interface ReplyListProps extends ReturnType<typeof useReplies> {
  cardUrl: string
  parentCommentId: string
  /** The reply to scroll to. */
  targetId?: string | null
  /** Opens a separate view for replying, on phones. */
  handleMobileReply?: () => void
}

/** The replies to a comment, the newest last. */
export function ReplyList({ cardUrl, parentCommentId, targetId, replies, hasMore, fetchOlder, handleMobileReply }: ReplyListProps) {
  const shown = useRetainedComments(replies)
  const olderTarget = useTargetComment(targetId, replies)
  if (shown.length === 0) return null
  const row = (reply: { comment: CommentFragment; isDeleted?: boolean }) => (
    <CommentRow
      key={reply.comment._id}
      {...reply}
      cardUrl={cardUrl}
      threadId={parentCommentId}
      isTarget={reply.comment._id === targetId}
      openReplyView={isPhoneLayout() ? handleMobileReply : undefined}
    />
  )
  return (
    <div className="comment-reply-container">
      {olderTarget && <ol>{row({ comment: olderTarget })}</ol>}
      {hasMore && <MoreCommentsButton fetchOlder={fetchOlder} />}
      <ol>{shown.toReversed().map(row)}</ol>
    </div>
  )
}

import { isPhoneLayout } from '../../dsc/style/layout'
import { CommentRow } from './CommentRow'
import { MoreCommentsButton } from './MoreCommentsButton'
import type { useReplies } from './useReplies'
import { useStayingComments } from './useStayingComments'

interface ReplyListProps extends ReturnType<typeof useReplies> {
  cardUrl: string
  parentCommentId: string
  /** On a phone a reply is written in a view of its own. */
  handleMobileReply?: () => void
}

/** The replies to a comment, the newest at the end. */
export function ReplyList({ cardUrl, parentCommentId, replies, hasMore, fetchOlder, handleMobileReply }: ReplyListProps) {
  const shown = useStayingComments(replies)
  if (shown.length === 0) return null
  return (
    <div className="comment-reply-container">
      {hasMore && <MoreCommentsButton fetchOlder={fetchOlder} />}
      <ol>
        {shown.toReversed().map((reply) => (
          <CommentRow
            key={reply.comment._id}
            {...reply}
            cardUrl={cardUrl}
            threadId={parentCommentId}
            replyElsewhere={isPhoneLayout() ? handleMobileReply : undefined}
          />
        ))}
      </ol>
    </div>
  )
}

import { isPhoneLayout } from '../../dsc/style/layout'
import { CommentRow } from './CommentRow'
import { MoreCommentsButton } from './MoreCommentsButton'
import type { useReplies } from './useReplies'

interface ReplyListProps extends ReturnType<typeof useReplies> {
  cardUrl: string
  parentCommentId: string
  /** On a phone a reply is written in a view of its own. */
  handleMobileReply?: () => void
}

/** The replies to a comment, the newest at the end. */
export const ReplyList = ({ cardUrl, parentCommentId, replies, hasMore, fetchOlder, handleMobileReply }: ReplyListProps) => (
  <div className="comment-reply-container">
    {hasMore && <MoreCommentsButton fetchOlder={fetchOlder} />}
    <ol>
      {replies.toReversed().map((reply) => (
        <CommentRow
          key={reply._id}
          comment={reply}
          cardUrl={cardUrl}
          threadId={parentCommentId}
          replyElsewhere={isPhoneLayout() ? handleMobileReply : undefined}
        />
      ))}
    </ol>
  </div>
)

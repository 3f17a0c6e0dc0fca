import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { ChevronLeftIcon, CloseIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import { useDrawer } from '../sidebar/useDrawer'
import { NewReplyForm } from './CommentForm'
import { CommentItem } from './CommentItem'
import { ReplyList } from './ReplyList'
import './ReplyThreadView.css'
import type { TopComment } from './useCardComments'
import { useReplies } from './useReplies'

interface ReplyThreadViewProps {
  comment: TopComment
  cardUrl: string
}

/** A comment with its replies, as a full-height view for phones. */
export function ReplyThreadView({ comment, cardUrl }: ReplyThreadViewProps) {
  const { closeModal } = useModal()
  const { closeDrawer } = useDrawer()
  const thread = useReplies(comment, true)

  function closeAll() {
    closeDrawer()
    closeModal()
  }
  return (
    <section className="comment-thread">
      <header className="comment-thread-header">
        <h3>
          <Button variant="quiet" icon={<ChevronLeftIcon />} onClick={closeModal}>
            View Replies
          </Button>
        </h3>
        <IconButton label="Close" onClick={closeAll}>
          <CloseIcon />
        </IconButton>
      </header>
      <div className="comments-scroll-container">
        <div className="comments-content">
          <CommentItem comment={comment}>{null}</CommentItem>
          <ReplyList {...thread} cardUrl={cardUrl} parentCommentId={comment._id} />
        </div>
      </div>
      <div className="comments-bottom-container">
        <NewReplyForm cardUrl={cardUrl} parentCommentId={comment._id} />
      </div>
    </section>
  )
}

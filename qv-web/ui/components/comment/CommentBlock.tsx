import { useState } from 'react'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { isPhoneLayout } from '../../dsc/style/layout'
import { CommentRow } from './CommentRow'
import { ReplyList } from './ReplyList'
import { ReplyThreadView } from './ReplyThreadView'
import type { TopComment } from './useCardComments'
import { useReplies } from './useReplies'

interface CommentBlockProps {
  comment: TopComment
  cardUrl: string
  /** The user followed a link to this comment or one of its replies. */
  isTarget: boolean
  /** The reply to which the link leads. */
  replyId?: string | null
  isDeleted?: boolean
}

/** A comment on a card, with replies that can be expanded. */
export function CommentBlock({ comment, cardUrl, isTarget, replyId, isDeleted }: CommentBlockProps) {
  const [areRepliesShown, setAreRepliesShown] = useState(isTarget)
  const thread = useReplies(comment, areRepliesShown)
  const { newModal } = useModal({ mobile: ModalType.Right })
  const openThread = () => newModal(<ReplyThreadView comment={comment} cardUrl={cardUrl} />, { hideButton: true })

  const count = thread.replies.length
  const toggle = count > 0 && (
    <button type="button" aria-expanded={areRepliesShown} onClick={() => setAreRepliesShown(!areRepliesShown)}>
      {[areRepliesShown ? 'Hide' : 'View', count > 1 && count, 'Replies'].filter(Boolean).join(' ')}
    </button>
  )
  return (
    <CommentRow
      isTarget={isTarget && !replyId}
      comment={comment}
      cardUrl={cardUrl}
      threadId={comment._id}
      openReplyView={isPhoneLayout() ? openThread : undefined}
      onReply={() => setAreRepliesShown(true)}
      toggle={toggle}
      isDeleted={isDeleted}
    >
      {areRepliesShown && (
        <ReplyList {...thread} cardUrl={cardUrl} parentCommentId={comment._id} targetId={replyId} handleMobileReply={openThread} />
      )}
    </CommentRow>
  )
}

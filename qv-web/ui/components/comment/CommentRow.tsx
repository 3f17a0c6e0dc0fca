import { useCurrentUser } from 'qv-core/client/currentUser'
import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { CommentItem } from './CommentItem'
import './CommentRow.css'
import { commentDraft, NewReplyForm } from './CommentForm'
import { useCommentMenu } from './useCommentMenu'
import { useReplyInProgress } from './useRetainedComments'

interface CommentRowProps {
  comment: CommentFragment
  cardUrl: string
  /** Id of the top-level comment. New replies are added to it, even replies to a reply, as there is only one level. */
  threadId: string
  /** Opens a separate view for replying, on phones. Without it, the reply field is shown below the row. */
  openReplyView?: () => void
  onReply?: () => void
  /** The user followed a link to this comment. */
  isTarget?: boolean
  /** The button that shows and hides the replies. */
  toggle?: ReactNode
  /** The comment was deleted while the user was replying to it. */
  isDeleted?: boolean
  children?: ReactNode
}

const bringIntoView = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'center' })

/** A comment or reply with its actions. */
export function CommentRow(props: CommentRowProps) {
  const { comment, cardUrl, threadId, openReplyView, onReply, isTarget, toggle, isDeleted, children } = props
  const { t } = useTranslation()
  const [isReplying, setIsReplying] = useState(false)
  const { currentUser } = useCurrentUser()
  const menu = useCommentMenu(comment, cardUrl)
  useReplyInProgress(comment._id, currentUser && isReplying ? commentDraft(currentUser._id, cardUrl, threadId) : undefined)

  function reply() {
    if (openReplyView) return openReplyView()
    onReply?.()
    setIsReplying(!isReplying)
  }
  return (
    <li className="comment-item">
      {isDeleted ? (
        <p role="status">{t('common:comment_deleted', 'This comment was deleted.')}</p>
      ) : (
        <div ref={isTarget ? bringIntoView : undefined} className="comment-line">
          <CommentItem comment={comment}>
            {currentUser && (
              <button type="button" aria-expanded={isReplying} onClick={reply}>
                Reply
              </button>
            )}
            {toggle}
          </CommentItem>
          {menu.length > 0 && <DropdownMenu menuList={menu} />}
        </div>
      )}
      {children}
      {isReplying && (
        <div className="comment-reply">
          <NewReplyForm cardUrl={cardUrl} parentCommentId={threadId} />
        </div>
      )}
    </li>
  )
}

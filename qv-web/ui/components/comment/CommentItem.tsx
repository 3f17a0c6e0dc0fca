import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../dsc/image/Avatar'
import { CommunityLink } from '../../dsc/link/CommunityLink'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { TimeAgo } from '../../dsc/time/TimeAgo'
import { useDrawer } from '../sidebar/useDrawer'
import './CommentItem.css'
import { formatCommentAge } from './formatCommentAge'

interface CommentItemProps {
  comment: CommentFragment
  /** Shown below the text, beside the comment's age. */
  children: ReactNode
}

/** A comment's author, text and age. */
export function CommentItem({ comment: { creator, isAnonymous, body, publish }, children }: CommentItemProps) {
  const { t } = useTranslation()
  const { closeDrawer } = useDrawer()
  const justNow = t('common:imports.qvWeb.ui.components.card.modules.engagement.drawer.comments.commentItem.just_now', 'Just now')
  const name = creator?.profile?.full_name
  const profile = { to: `/u/${creator?._id}`, onClick: closeDrawer }
  const picture = <Avatar name={name} picture={creator?.profile?.picture} size={32} />

  return (
    <div className="comment">
      {name ? (
        <CommunityLink {...profile} tabIndex={-1} aria-hidden="true">
          {picture}
        </CommunityLink>
      ) : (
        picture
      )}
      <div className="comment-content">
        <div className="comment-bubble">
          {name ? (
            <CommunityLink {...profile} className="comment-author">
              {name}
            </CommunityLink>
          ) : (
            <em className="comment-author">{isAnonymous ? t('anonymous', 'Anonymous') : 'This User No Longer Exists'}</em>
          )}
          <div dir="auto">
            <MarkdownText hideExternalPictures text={body ?? ''} />
          </div>
        </div>
        <div className="comment-threaded-btns">
          {publish && <TimeAgo date={publish} format={(then) => formatCommentAge(then, justNow)} />}
          {children}
        </div>
      </div>
    </div>
  )
}

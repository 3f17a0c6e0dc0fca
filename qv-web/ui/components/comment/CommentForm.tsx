import { addCommentToCache } from 'qv-core/client/cacheUpdates'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddCommentMutation } from 'qv-core/graphql/comment/generated/mutations'
import { getOutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { isSendKey, useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { type FormEvent, use } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { SendIcon } from '../../dsc/icons'
import { MinimalMentionEditor } from '../../dsc/markdown/MinimalMentionEditor'
import { isPhoneLayout } from '../../dsc/style/layout'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import './CommentForm.css'

interface CommentFormProps {
  userId: string
  cardUrl: string
  /** Id of the comment to which the user replies. */
  parentCommentId?: string
  placeholder: string
  buttonText: string
}

/** The draft of a comment on a card, or of a reply to a comment. */
export const commentDraft = (userId: string, cardUrl: string, parentCommentId = '') =>
  getOutgoingDraft(userId, `comment ${cardUrl} ${parentCommentId}`)

function CommentForm({ userId, cardUrl, parentCommentId, placeholder, buttonText }: CommentFormProps) {
  const [addComment] = useAddCommentMutation({
    update(cache, { data }) {
      if (data?.addComment) addCommentToCache(cache, data.addComment, { cardUrl })
    },
  })
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const { field, isEmpty, submit, isSending, error } = useOutgoingText(
    commentDraft(userId, cardUrl, parentCommentId),
    ({ message }) => addComment({ variables: { streamId: cardUrl, body: message, parentId: parentCommentId } }),
    { reportFailure: () => showToast(t('common:comment_not_sent', 'Your comment was not sent.'), cardUrl, 10_000) },
  )

  function send(event: FormEvent) {
    event.preventDefault()
    submit()
  }
  const button = { type: 'submit', className: 'comment-button', disabled: isEmpty, loading: isSending } as const
  return (
    <form data-kept className="comment-form" onSubmit={send} onKeyDown={(event) => isSendKey(event) && submit()}>
      <LoaderBar isLoading={isSending} error={error} />
      <MinimalMentionEditor {...field} className="comment-field" placeholder={placeholder} />
      {isPhoneLayout() && !parentCommentId ? (
        <IconButton {...button} variant="primary" label={buttonText}>
          <SendIcon />
        </IconButton>
      ) : (
        <Button {...button}>{buttonText}</Button>
      )}
    </form>
  )
}

const FORM_TEXTS = { keyPrefix: 'imports.qvWeb.ui.components.card.modules.engagement.drawer.comments.newCommentForm' }

export function NewCommentForm({ cardUrl }: { cardUrl: string }) {
  const { t } = useTranslation('common', FORM_TEXTS)
  const { currentUser } = useCurrentUser()
  if (!currentUser) return null
  return (
    <CommentForm
      userId={currentUser._id}
      cardUrl={cardUrl}
      placeholder={t('add_comment', 'Add a comment')}
      buttonText={t('comment', 'Comment')}
    />
  )
}

export function NewReplyForm(props: { cardUrl: string; parentCommentId: string }) {
  const { t } = useTranslation('common', FORM_TEXTS)
  const { currentUser } = useCurrentUser()
  if (!currentUser) return null
  return <CommentForm {...props} userId={currentUser._id} placeholder={t('reply_with_dots', 'Reply...')} buttonText={t('reply', 'Reply')} />
}

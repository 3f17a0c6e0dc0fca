import { addCommentToCache } from 'qv-core/client/cacheUpdates'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddCommentMutation } from 'qv-core/graphql/comment/generated/mutations'
import { unsentText } from 'qv-core/utilities/unsentText'
import { isSendKey, joinTexts, useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { type FormEvent, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { SendIcon } from '../../dsc/icons'
import { MinimalMentionEditor } from '../../dsc/markdown/MinimalMentionEditor'
import './CommentForm.css'

interface CommentFormProps {
  userId: string
  cardUrl: string
  /** The comment that is answered. */
  parentCommentId?: string
  placeholder: string
  buttonText: string
}

function CommentForm({ userId, cardUrl, parentCommentId, placeholder, buttonText }: CommentFormProps) {
  const [addComment] = useAddCommentMutation({
    update(cache, { data }) {
      if (data?.addComment) addCommentToCache(cache, data.addComment, { cardUrl })
    },
  })
  const [unsent] = useState(() => unsentText(userId, `comment ${cardUrl} ${parentCommentId ?? ''}`))
  const { text, field, isEmpty, submit, isSending, error } = useOutgoingText(
    (body) => addComment({ variables: { streamId: cardUrl, body, parentId: parentCommentId } }),
    unsent.read(),
    { returnTo: (returned) => unsent.keep(joinTexts(returned, unsent.read())) },
  )
  useEffect(() => unsent.keep(text), [text, unsent])

  function send(event: FormEvent) {
    event.preventDefault()
    submit()
  }
  return (
    <form data-kept className="comment-form" onSubmit={send} onKeyDown={(event) => isSendKey(event) && submit()}>
      <LoaderBar isLoading={isSending} error={error} />
      <MinimalMentionEditor {...field} className="comment-field" placeholder={placeholder} />
      <IconButton type="submit" variant="primary" className="comment-button" label={buttonText} disabled={isEmpty} loading={isSending}>
        <SendIcon />
      </IconButton>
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

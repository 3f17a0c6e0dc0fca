import type { MentionParticipant } from 'editor/editorTypes'
import { isSendKey } from 'qv-core/utilities/useOutgoingText'
import { type FocusEvent, type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { CheckmarkIcon, CloseIcon, SendIcon } from '../../../dsc/icons'
import { MinimalMentionEditor } from '../../../dsc/markdown/MinimalMentionEditor'
import { useMessagingState } from '../MessagingProvider'
import { isOnItsWay } from '../messageAttachment'
import { MessageAttachmentPreview } from './MessageAttachmentPreview'
import { MessageMediaButtons } from './MessageMediaButtons'
import './ThreadMessageInput.css'
import { useComposer } from './useComposer'
import type { ThreadMessages } from './useThreadMessages'

interface ThreadMessageInputProps {
  message: ThreadMessages['current']
  isMessageBeingEdited: boolean
  /** Whom a mention may name. */
  participants: MentionParticipant[]
  isAtThreadBottom: boolean
}

export function ThreadMessageInput({
  message: { methods },
  isMessageBeingEdited,
  participants,
  isAtThreadBottom,
}: ThreadMessageInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.threadMessageInput' })
  const { t: translate } = useTranslation()
  const { messageInputRef } = useMessagingState()
  const { field, isEmpty, isSending, error, submit, attachment } = useComposer(methods, isMessageBeingEdited)
  const [isMediaOpen, setIsMediaOpen] = useState(false)
  const canSend = !isSending && !isOnItsWay(attachment) && (!isEmpty || attachment !== undefined)

  function send(event?: FormEvent) {
    event?.preventDefault()
    if (!canSend) return
    setIsMediaOpen(false)
    submit()
  }
  const remember = ({ target }: FocusEvent<HTMLElement>) => {
    if (target.isContentEditable) messageInputRef.current = target
  }
  const sendLabel = isMessageBeingEdited ? translate('common:global.verbs.save', 'Save') : t('send', 'Send')

  return (
    <form
      className={`thread-input ${isAtThreadBottom ? '' : 'thread-input-raised'}`.trimEnd()}
      onSubmit={send}
      onKeyDown={(event) => isSendKey(event) && send()}
      onFocus={remember}
    >
      <LoaderBar isLoading={isSending} error={error} />
      {isMessageBeingEdited && (
        <div className="thread-input-editing">
          {t('editing_message', 'Editing a message')}
          <button type="button" onClick={methods.resetMessage}>
            {translate('common:global.verbs.cancel', 'Cancel')}
          </button>
        </div>
      )}
      <MessageAttachmentPreview />
      <div className="thread-input-line">
        <MessageMediaButtons isOpen={isMediaOpen} setIsOpen={setIsMediaOpen} />
        <div className="thread-input-field">
          <MinimalMentionEditor {...field} mentionsUsers={participants} placeholder={t('text_area_placeholder', 'Write a message')} />
          {isMessageBeingEdited && (
            <IconButton label="Reset Message" size="small" onClick={methods.resetMessage}>
              <CloseIcon size={18} />
            </IconButton>
          )}
        </div>
        <IconButton type="submit" variant="primary" className="thread-input-send" label={sendLabel} disabled={!canSend}>
          {isMessageBeingEdited ? <CheckmarkIcon size={20} /> : <SendIcon size={20} />}
        </IconButton>
      </div>
    </form>
  )
}

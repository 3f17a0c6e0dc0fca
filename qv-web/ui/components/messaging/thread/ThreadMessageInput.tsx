import { isEnter, isSendKey } from 'qv-core/utilities/useOutgoingText'
import { type FormEvent, type KeyboardEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { CheckmarkIcon, CloseIcon, SendIcon } from '../../../dsc/icons'
import { MarkdownText } from '../../../dsc/markdown/MarkdownText'
import { MinimalMentionEditor } from '../../../dsc/markdown/MinimalMentionEditor'
import { useMessagingState } from '../MessagingProvider'
import { isUploading } from '../messageAttachment'
import { MessageAttachmentPreview } from './MessageAttachmentPreview'
import { MessageMediaButtons } from './MessageMediaButtons'
import './ThreadMessageInput.css'
import { useComposer } from './useComposer'
import type { useMentionParticipants } from './useMentionParticipants'
import type { ThreadMessages } from './useThreadMessages'

/**
 * With a mouse, Enter sends and Shift+Enter adds a line. On touch screens, Enter adds a line. While the list of mentions is open, Enter
 * selects from it.
 */
const isSendingEnter = (event: KeyboardEvent) =>
  isEnter(event) &&
  !event.shiftKey &&
  event.target instanceof HTMLElement &&
  // While the editor is loading, the field is a textarea.
  event.target.matches('textarea, [contenteditable=true]:not([aria-activedescendant])') &&
  matchMedia('(pointer: fine)').matches

interface ThreadMessageInputProps {
  message: ThreadMessages['current']
  isMessageBeingEdited: boolean
  /** Whether the edited message has an attachment. */
  hasAttachment: boolean
  mentions: ReturnType<typeof useMentionParticipants>
  isAtThreadBottom: boolean
}

export function ThreadMessageInput({ message, isMessageBeingEdited, hasAttachment, mentions, isAtThreadBottom }: ThreadMessageInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.threadMessageInput' })
  const { t: translate } = useTranslation()
  const { messageInputRef } = useMessagingState()
  const { draft, methods } = message
  const { field, attachment, isEmpty, isSending, waiting, error, submit } = useComposer(message, isMessageBeingEdited, hasAttachment)
  const [isMediaOpen, setIsMediaOpen] = useState(false)
  // Only plain messages are queued. An attachment or an edit has to wait until the previous message is sent.
  const hasToWait = isSending && (attachment !== undefined || isMessageBeingEdited)
  const canSend = !hasToWait && !isUploading(attachment) && !isEmpty

  function send(event?: FormEvent) {
    event?.preventDefault()
    if (!canSend) return
    setIsMediaOpen(false)
    submit()
  }
  function press(event: KeyboardEvent) {
    if (isSendKey(event)) send()
    // Escape first closes an open list of mentions.
    if (event.key === 'Escape' && isMessageBeingEdited && !event.defaultPrevented) methods.pauseEdit()
  }
  // In the capture phase, before the editor adds a line.
  function sendOnEnter(event: KeyboardEvent) {
    if (!isSendingEnter(event)) return
    event.preventDefault()
    event.stopPropagation()
    // The editor only underlines "__a last word__" when it loses the focus. Once the message is sent, a new editor takes the focus.
    if (canSend) (event.target as HTMLElement).blur()
    send()
  }
  const sendLabel = isMessageBeingEdited ? translate('common:global.verbs.save', 'Save') : t('send', 'Send')

  return (
    <form
      className={`thread-input ${isAtThreadBottom ? '' : 'thread-input-raised'}`.trimEnd()}
      onSubmit={send}
      onKeyDown={press}
      onKeyDownCapture={sendOnEnter}
    >
      <LoaderBar isLoading={isSending || isUploading(attachment)} error={error} />
      {!isMessageBeingEdited && <WaitingMessages texts={waiting} />}
      {isMessageBeingEdited && (
        <div className="thread-input-editing">
          {t('editing_message', 'Editing a message')}
          <button type="button" onClick={methods.resetMessage}>
            {translate('common:global.verbs.cancel', 'Cancel')}
          </button>
        </div>
      )}
      {attachment && <MessageAttachmentPreview attachment={attachment} remove={() => draft.setAttachment(undefined)} />}
      <div className="thread-input-line">
        <MessageMediaButtons isOpen={isMediaOpen} setIsOpen={setIsMediaOpen} draft={draft} />
        <div ref={messageInputRef} className="thread-input-field">
          <MinimalMentionEditor {...field} isMessage {...mentions} placeholder={t('text_area_placeholder', 'Write a message')} />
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

/** Shows queued messages at once, as they will look when they are sent. */
function WaitingMessages({ texts }: { texts: string[] }) {
  const messages = texts.filter(Boolean)
  if (messages.length === 0) return null
  return (
    <div className="thread-waiting">
      {messages.map((text, index) => (
        <div key={index} className="message mine">
          <div className="message-content">
            <div className="message-bubble">
              <MarkdownText hideExternalPictures text={text} />
            </div>
          </div>
        </div>
      ))}
    </div>
  )
}

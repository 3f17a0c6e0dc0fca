import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { openBrowser } from 'qv-core/services/phoneShell'
import { shallowEqual } from 'qv-core/utilities/objects'
import { truncate } from 'qv-core/utilities/text'
import { useMd } from 'qv-core/utilities/useMd'
import { memo, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { Avatar } from '../../../dsc/image/Avatar'
import { MarkdownText } from '../../../dsc/markdown/MarkdownText'
import { DropdownMenu, type DropdownMenuHandle } from '../../../dsc/menu/DropdownMenu'
import { useModal } from '../../../dsc/overlay/useModal'
import { getDownloadUrl } from '../../card/fileUrls'
import { useShareHelper } from '../../generic/useShareHelper'
import './MessageBubble.css'
import { TimeAgo } from '../../../dsc/time/TimeAgo'
import { MessageCard } from './MessageCard'
import { getMessageActions, type MessageAction, toMenuItem } from './messageMenu'
import { useLongPress } from './useLongPress'
import type { ThreadMessages } from './useThreadMessages'

interface MessageBubbleProps {
  message: MessageFragmentOmitThreadFragment
  methods: ThreadMessages['existing']['methods']
  /** The message is being edited. */
  isActive: boolean
  /** The first of several consecutive messages by one author, which shows their name. */
  beginsRun: boolean
}

/** Prevents a bubble from rendering again when messages are added above or below it. */
const isSameBubble = (before: MessageBubbleProps, after: MessageBubbleProps) =>
  before.isActive === after.isActive && before.beginsRun === after.beginsRun && shallowEqual(before.message, after.message)

export const MessageBubble = memo(function MessageBubble({ message, methods, isActive, beginsRun }: MessageBubbleProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.threadMessage' })
  const { currentUser } = useCurrentUser()
  const menu = useRef<DropdownMenuHandle>(null)
  const longPress = useLongPress(() => menu.current?.toggleMenu())
  const getActions = useMessageActions(message, methods)

  const { toPlainText } = useMd()
  const { author, text, attachment, updated, userReportedViolations } = message
  const isMine = author?._id === currentUser?._id
  const name = author?.profile?.full_name
  const content = truncate(toPlainText(text), 60) || attachment?.title

  return (
    <div className={`message ${isMine ? 'mine' : 'other'} ${isActive ? 'message-edited' : ''}`.trimEnd()}>
      {!isMine && (
        <Link to={`/u/${author?._id}`} className="message-avatar" tabIndex={-1} aria-hidden="true">
          <Avatar name={name} picture={author?.profile?.picture} size={30} />
        </Link>
      )}
      <div className="message-content" {...longPress}>
        {beginsRun &&
          (isMine ? (
            <span className="out-of-sight">{t('you', 'You')}</span>
          ) : (
            <Link to={`/u/${author?._id}`} className="message-author">
              {name}
            </Link>
          ))}
        {attachment && <MessageCard card={attachment} />}
        <div className={`message-bubble ${text || isActive ? '' : 'message-bare'}`.trimEnd()}>
          {isActive && <em className="message-editing">{t('editing', 'Editing...')}</em>}
          {text && <MarkdownText hideExternalPictures text={text} />}
          {Boolean(userReportedViolations?.length) && (
            <img src="/images/icon.black.flag.svg" alt="Flagged" className="message-flag" width={16} height={16} />
          )}
        </div>
        {updated && <TimeAgo date={updated} className="message-time" isShort />}
      </div>
      <div className="message-menu">
        <DropdownMenu ref={menu} menuList={getActions} ariaLabel={content ? `Menu for ${content}` : undefined} />
      </div>
    </div>
  )
}, isSameBubble)

function useMessageActions(message: MessageFragmentOmitThreadFragment, methods: MessageBubbleProps['methods']) {
  const { currentUser } = useCurrentUser()
  const { closeAllModals } = useModal()
  const { handleShareLink } = useShareHelper()
  const { toPlainText } = useMd()
  const { _id, attachment } = message
  const text = message.text ?? ''

  const run: Record<MessageAction, () => void> = {
    Share: () => handleShareLink('', toPlainText(text), toPlainText(text), 'Copied message to clipboard!'),
    Download() {
      const url = getDownloadUrl(attachment?.media?.thumb)
      if (url) openBrowser({ url, windowName: '_system' })
    },
    Edit: () => methods.editMessage(_id, text),
    Delete: () => methods.deleteMessage(_id, toPlainText(text)),
    Flag: () => methods.flagMessage(_id),
  }
  return () =>
    getMessageActions(message, currentUser?._id).map((action) =>
      toMenuItem(action, () => {
        run[action]()
        closeAllModals()
      }),
    )
}

import { useApolloClient } from '@apollo/client/react'
import type { CurrentUser } from 'qv-core/client/currentUser'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { GetMessagesForThread } from 'qv-core/graphql/message/generated/queries'
import { useMd } from 'qv-core/utilities/useMd'
import { useDraftState } from 'qv-core/utilities/useOutgoingText'
import { memo, useMemo, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { ClockIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { Row, RowLink } from '../../../dsc/list/Row'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { useMessageDrafts } from '../messageDraft'
import { getThreadAppearance, hasUnreadMessages } from '../threadAppearance'
import { getThreadPreview } from '../threadPreview'
import './InboxThreadRow.css'
import { TimeAgo } from '../../../dsc/time/TimeAgo'
import { isSnoozed } from './threadActions'
import { useThreadMenu } from './useThreadMenu'

interface InboxThreadRowProps {
  message: MessageThreadFragment
  currentUser: CurrentUser
  isOpen: boolean
}

export const InboxThreadRow = memo(function InboxThreadRow({ message: thread, currentUser, isOpen }: InboxThreadRowProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const menu = useThreadMenu(thread)
  const preview = useThreadPreview(thread, currentUser._id)
  const { draft } = useDraftState(useMessageDrafts()(thread._id))
  const prefetch = usePrefetchedThread(thread._id)
  const { name, picture } = getThreadAppearance(thread, currentUser._id)
  const isUnread = !isOpen && hasUnreadMessages(thread, currentUser._id)
  const isMuted = isSnoozed(thread)

  return (
    <Row
      element="li"
      className={`inbox-row ${isUnread ? 'unread' : ''} ${isMuted ? 'snoozed' : ''}`}
      onFocus={prefetch}
      onMouseMove={prefetch}
      onTouchStart={prefetch}
      picture={
        <span className="inbox-row-picture">
          <Avatar name={name} picture={picture} size={44} />
          <SnoozeOverlay />
        </span>
      }
      end={
        <>
          <small>{thread.updated && <TimeAgo isShort date={thread.updated} />}</small>
          {isUnread && <span className="inbox-row-dot" role="img" aria-label={t('unread', 'Unread')} />}
          <DropdownMenu menuList={menu} />
        </>
      }
    >
      <RowLink to={`/messages/${thread._id}`} aria-current={isOpen ? 'page' : undefined}>
        {name || t('just_you', 'Only you')}
      </RowLink>
      {draft.hasFailed ? <small className="inbox-row-failed">{t('not_sent', 'Not sent')}</small> : <small>{preview}</small>}
    </Row>
  )
})

const SnoozeOverlay = () => (
  <span className="thread-snooze">
    <ClockIcon size={18} />
  </span>
)

function useThreadPreview(thread: MessageThreadFragment, userId: string) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message' })
  const { t: translate } = useTranslation()
  const md = useMd()
  return useMemo(
    () =>
      getThreadPreview(thread, userId, md.toPlainText, {
        newConversation: t('new_conversation', 'New conversation'),
        attachment: t('attachment', 'Attachment'),
        nobody: translate('common:imports.qvWeb.ui.components.card.mediaCard.mediaCardSource.mediaCardSource.no_user_exists', 'Anonymous'),
        own: (recentMessageBody) => t('displayed_most_recent_msg', 'You: {{recentMessageBody}}', { recentMessageBody }),
      }),
    [thread, userId, md, t, translate],
  )
}

/** The shortest time between two requests for the same row, in ms. */
const PREFETCH_INTERVAL = 500

/** Prefetches the messages when the user points at a conversation, because they are likely to open it. */
function usePrefetchedThread(threadId: string) {
  const client = useApolloClient()
  const lastPrefetch = useRef(Number.NEGATIVE_INFINITY)
  return ({ timeStamp }: { timeStamp: number }) => {
    if (timeStamp - lastPrefetch.current < PREFETCH_INTERVAL) return
    lastPrefetch.current = timeStamp
    client.query({ query: GetMessagesForThread, variables: { threadId } }).catch(() => undefined)
  }
}

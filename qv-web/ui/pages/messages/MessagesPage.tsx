import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import ClaimAccountBanner from '../../components/account/claim/ClaimAccountBanner'
import { canClaimAccount } from '../../components/account/userKinds'
import { ErrorBoundary } from '../../components/generic/ErrorBoundary'
import { Inbox } from '../../components/messaging/inbox/Inbox'
import { MarkAllReadButton } from '../../components/messaging/inbox/MarkAllReadButton'
import { useMessagingActions, useMessagingState } from '../../components/messaging/MessagingProvider'
import { MessageOverlay } from '../../components/messaging/overlay/MessageOverlay'
import { MessageThreadView } from '../../components/messaging/thread/MessageThreadView'
import { ThreadHeaderBar } from '../../components/messaging/thread/ThreadHeaderBar'
import { useMessagesLocation } from '../../components/messaging/useMessagesLocation'
import { useSelectedThread } from '../../components/messaging/useSelectedThread'
import { IconButton } from '../../dsc/button/IconButton'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { FadeInOut } from '../../dsc/feedback/FadeInOut'
import { PlusIcon } from '../../dsc/icons'
import { focusNonInteractive } from '../../dsc/overlay/focusNonInteractive'
import { isMobileLayout } from '../../dsc/style/layout'
import './MessagesPage.css'

const MessagesPage = () => (
  <ErrorBoundary>
    <Messages />
  </ErrorBoundary>
)
export default MessagesPage

/** The inbox and, beside it, the open conversation. Phones show one of the two. */
function Messages() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const { currentUser } = useCurrentUser()
  const { view, threadId } = useMessagesLocation()
  const { threadId: openThreadId, selectedThreadData, messageOverlay } = useMessagingState()
  const { toggleThread } = useMessagingActions()
  useMessagesRoute()
  useSelectedThread(threadId)

  const isThreadShown = openThreadId !== '' && view !== 'inbox'
  const hasLeftInbox = isThreadShown || Boolean(messageOverlay)
  const page = useRef<HTMLDivElement>(null)
  // On phones the conversation replaces the inbox, so the focus moves with it.
  useEffect(() => {
    if (isMobileLayout()) focusNonInteractive(page.current!.querySelector(hasLeftInbox ? '.thread-header h1' : '.inbox-header h1'))
  }, [hasLeftInbox])

  return (
    <div ref={page} className={`messages-page ${hasLeftInbox ? 'messages-page-away' : ''}`.trimEnd()}>
      {canClaimAccount(currentUser) && <ClaimAccountBanner />}
      <section className="messages-inbox">
        <InboxHeader />
        <Inbox currentUser={currentUser} openThreadId={threadId} />
      </section>
      <section className="messages-conversation">
        <FadeInOut show={isThreadShown} callback={() => toggleThread('')} className="messages-thread">
          <ThreadHeaderBar thread={selectedThreadData?._id === openThreadId ? selectedThreadData : undefined} />
          <MessageThreadView />
        </FadeInOut>
        {!isThreadShown && (
          <EmptyState
            type="nocontent"
            declaration={t('choose_conversation', 'Your conversations')}
            instruction={t('choose_conversation_hint', 'Choose one to read it here.')}
          />
        )}
        <FadeInOut show={Boolean(messageOverlay)} className="message-overlay-layer">
          <MessageOverlay />
        </FadeInOut>
      </section>
    </div>
  )
}

/** The URL determines which conversation is open, and whether the form to create or edit a conversation is open. */
function useMessagesRoute() {
  const { view, threadId } = useMessagesLocation()
  const { toggleThread, setMessageOverlay } = useMessagingActions()
  useEffect(() => {
    setMessageOverlay(view === 'new' || view === 'edit' ? view : false)
    if (view === 'thread' && threadId) toggleThread(threadId)
  }, [view, threadId, toggleThread, setMessageOverlay])
}

function InboxHeader() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const { setMessageOverlay } = useMessagingActions()

  function openNewMessage() {
    setMessageOverlay(true)
    navigate('/messages/new')
  }
  return (
    <header className="inbox-header">
      <div>
        <h1>{t('messages', 'Messages')}</h1>
        {currentUser && <MarkAllReadButton userId={currentUser._id} />}
      </div>
      <IconButton label="New Message" className="inbox-new" onClick={openNewMessage}>
        <PlusIcon size={22} />
      </IconButton>
    </header>
  )
}

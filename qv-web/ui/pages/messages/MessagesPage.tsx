import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import ClaimAccountBanner from '../../components/account/claim/ClaimAccountBanner'
import { mayClaimAccount } from '../../components/account/userKinds'
import { ErrorBoundary } from '../../components/generic/ErrorBoundary'
import { Inbox } from '../../components/messaging/inbox/Inbox'
import { MarkAllReadButton } from '../../components/messaging/inbox/MarkAllReadButton'
import { useMessagingActions, useMessagingState } from '../../components/messaging/MessagingProvider'
import { MessageOverlay } from '../../components/messaging/overlay/MessageOverlay'
import { MessageThreadView } from '../../components/messaging/thread/MessageThreadView'
import { ThreadHeaderBar } from '../../components/messaging/thread/ThreadHeaderBar'
import { useMessagesPlace } from '../../components/messaging/useMessagesPlace'
import { useSelectedThread } from '../../components/messaging/useSelectedThread'
import { IconButton } from '../../dsc/button/IconButton'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { FadeInOut } from '../../dsc/feedback/FadeInOut'
import { PlusIcon } from '../../dsc/icons'
import { focusToRead } from '../../dsc/overlay/focusToRead'
import { isMobileLayout } from '../../dsc/style/layout'
import './MessagesPage.css'

const MessagesPage = () => (
  <ErrorBoundary>
    <Messages />
  </ErrorBoundary>
)
export default MessagesPage

/** The conversations, and beside them the open one; on a phone one of the two. */
function Messages() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const { currentUser } = useCurrentUser()
  const { place, threadId } = useMessagesPlace()
  const { threadId: openThreadId, selectedThreadData, messageOverlay } = useMessagingState()
  const { toggleThread } = useMessagingActions()
  useMessagesRoute()
  useSelectedThread(threadId)

  const isThreadShown = openThreadId !== '' && place !== 'inbox'
  const isInboxLeft = isThreadShown || Boolean(messageOverlay)
  const page = useRef<HTMLDivElement>(null)
  // On a phone each takes the other's place, and the focus that was there with it.
  useEffect(() => {
    if (isMobileLayout()) focusToRead(page.current!.querySelector(isInboxLeft ? '.thread-header h1' : '.inbox-header h1'))
  }, [isInboxLeft])

  return (
    <div ref={page} className={`messages-page ${isInboxLeft ? 'messages-page-away' : ''}`.trimEnd()}>
      {mayClaimAccount(currentUser) && <ClaimAccountBanner />}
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

/** The address says which conversation is open and whether its form is. */
function useMessagesRoute() {
  const { place, threadId } = useMessagesPlace()
  const { toggleThread, setMessageOverlay } = useMessagingActions()
  useEffect(() => {
    setMessageOverlay(place === 'new' || place === 'edit' ? place : false)
    if (place === 'thread' && threadId) toggleThread(threadId)
  }, [place, threadId, toggleThread, setMessageOverlay])
}

function InboxHeader() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const { setMessageOverlay } = useMessagingActions()

  function begin() {
    setMessageOverlay(true)
    navigate('/messages/new')
  }
  return (
    <header className="inbox-header">
      <div>
        <h1>{t('messages', 'Messages')}</h1>
        {currentUser && <MarkAllReadButton userId={currentUser._id} />}
      </div>
      <IconButton label="New Message" className="inbox-new" onClick={begin}>
        <PlusIcon size={22} />
      </IconButton>
    </header>
  )
}

import { CombinedGraphQLErrors, NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useReconnection } from 'qv-core/client/reconnection'
import { useAppResume } from 'qv-core/services/useAppResume'
import { useDeferredValue, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate } from 'react-router'
import { IconButton } from '../../../dsc/button/IconButton'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { ChevronDownIcon } from '../../../dsc/icons'
import { useMessagingState } from '../MessagingProvider'
import { isParticipant } from '../threadAppearance'
import { useMessagesLocation } from '../useMessagesLocation'
import { MessageAnnouncer } from './MessageAnnouncer'
import { MessageList } from './MessageList'
import './MessageThreadView.css'
import { ThreadMessageInput } from './ThreadMessageInput'
import { layOutMessages } from './threadLayout'
import { useHiddenMobileNav } from './useHiddenMobileNav'
import { useMentionParticipants } from './useMentionParticipants'
import { useThreadMessages } from './useThreadMessages'
import { useKeptScrollPosition, useThreadScroll } from './useThreadScroll'

/** How many cached messages are shown until the server has returned the newest ones. */
const INITIAL_COUNT = 50

/** Live events arrive one after the other. Wait this long, in ms, before refetching a missing message. */
const LIVE_EVENT_DELAY = 500

export function MessageThreadView() {
  const { threadId } = useMessagingState()
  return threadId && <OpenThread key={threadId} />
}

function OpenThread() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_messages' })
  const { currentUser } = useCurrentUser()
  const { view } = useMessagesLocation()
  const { threadId, selectedThreadData } = useMessagingState()
  const { list, isAtThreadBottom, followScroll, scrollToBottomOfThread } = useThreadScroll()
  const { current, existing, cumulative } = useThreadMessages({ scrollToBottomOfThread })
  const { data, loading, error, networkStatus, refetch } = cumulative.getMessages()
  const { messageBeingEdited, isMessageBeingEdited } = existing.state
  const isNonParticipant =
    selectedThreadData?._id === threadId && currentUser != null && !isParticipant(selectedThreadData, currentUser._id)
  const page = isNonParticipant ? undefined : data?.getMessagesForThread
  // If the user is removed from the conversation while writing, the field stays, so that their text isn't lost.
  const isWriting = current.draft.getState().draft.message.trim() !== ''
  const isOpening = networkStatus === NetworkStatus.loading
  // Network errors are retried, and the user can keep typing meanwhile.
  const isPending = loading || (error !== undefined && !CombinedGraphQLErrors.is(error))

  useHiddenMobileNav()
  useAppResume(cumulative.catchUp, scrollToBottomOfThread)
  const subscribe = useEffectEvent(cumulative.subscribeToMessageUpdates)
  useEffect(() => subscribe(), [])

  useCatchUp(page, loading, cumulative.catchUp)

  const latestEntries = useMemo(() => layOutMessages(page?.messages ?? []), [page?.messages])
  // Older messages are rendered in the background while the user scrolls, new ones at once.
  const deferredEntries = useDeferredValue(latestEntries)
  const entries =
    deferredEntries.length > 0 && deferredEntries[0].message._id !== latestEntries[0]?.message._id ? deferredEntries : latestEntries
  useKeptScrollPosition(list, entries[0]?.message._id)
  const mentions = useMentionParticipants(selectedThreadData)

  // Some people share this URL instead of the invitation link, so non-participants are redirected to the page for joining. A user who has
  // just left the conversation is already on another view.
  if (isNonParticipant && selectedThreadData.isOpenToJoin && view === 'thread')
    return <Navigate replace to={`/messages/join/${threadId}`} />
  return (
    <div className="thread-view">
      <LoaderBar isLoading={loading || existing.state.isChanging} />
      <div ref={list} className="thread-messages" onScroll={followScroll}>
        <div className="thread-messages-content">
          {isNonParticipant ? (
            <EmptyState type="nocontent" declaration={t('not_in_it', 'You are not part of this conversation.')} />
          ) : entries.length > 0 ? (
            <MessageList
              entries={isOpening ? entries.slice(-INITIAL_COUNT) : entries}
              messageBeingEdited={messageBeingEdited}
              methods={existing.methods}
              setOldest={page?.hasMore ? cumulative.setOldest : undefined}
            />
          ) : loading ? (
            <LoadingIndicator shape="rows" />
          ) : error ? (
            <LoadFailure error={error} retry={refetch} />
          ) : (
            <EmptyState
              type="nocontent"
              declaration={t('say_hello', 'Say hello')}
              instruction={t('nobody_wrote', 'Nobody has written here yet.')}
            />
          )}
        </div>
      </div>
      <MessageAnnouncer newest={entries.at(-1)?.message} isLoaded={page != null && !loading} />
      {!isAtThreadBottom && (
        <IconButton label={t('to_newest', 'Go to the newest message')} className="thread-to-newest" onClick={scrollToBottomOfThread}>
          <ChevronDownIcon />
        </IconButton>
      )}
      {currentUser && (page || (isPending && !isNonParticipant) || isWriting) && (
        <ThreadMessageInput
          key={messageBeingEdited ?? 'new'}
          message={current}
          isMessageBeingEdited={isMessageBeingEdited}
          hasAttachment={Boolean(page?.messages?.find(({ _id }) => _id === messageBeingEdited)?.attachment)}
          mentions={mentions}
          isAtThreadBottom={isAtThreadBottom}
        />
      )}
    </div>
  )
}

/** Refetches messages that may have been missed while offline, once the first result is there. */
function useCatchUp(page: { messages?: readonly { _id: string }[] | null } | null | undefined, loading: boolean, catchUp: () => unknown) {
  const { threadId, selectedThreadData } = useMessagingState()
  const [isCatchUpDue, setIsCatchUpDue] = useState(false)
  useReconnection(() => setIsCatchUpDue(true), { withFirst: true })

  // The conversation's record also has its newest messages. If one of them is missing in the page, an event was missed.
  const newest = selectedThreadData?._id === threadId ? selectedThreadData.messages?.messages : undefined
  const isMissing = newest?.some(({ _id }) => !page?.messages?.some((message) => message._id === _id)) ?? false

  const run = useEffectEvent(() => {
    setIsCatchUpDue(false)
    catchUp()
  })
  const isLoaded = !loading && page != null
  useEffect(() => {
    if (isLoaded && isCatchUpDue) run()
  }, [isLoaded, isCatchUpDue])
  useEffect(() => {
    if (!isLoaded || !isMissing) return
    const timer = setTimeout(() => run(), LIVE_EVENT_DELAY)
    return () => clearTimeout(timer)
  }, [isLoaded, isMissing])
}

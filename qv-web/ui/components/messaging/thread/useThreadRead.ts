import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateHasUnreadMessagesMutation } from 'qv-core/graphql/message/generated/mutations'
import { useEffect, useEffectEvent } from 'react'
import { markThreadRead } from '../cachedThreads'
import { useMessagingState } from '../MessagingProvider'
import { hasUnreadMessages } from '../threadAppearance'

/** Marks the open conversation as read. Returns a function to call again after new messages. */
export function useThreadRead() {
  const { cache } = useApolloClient()
  const { currentUser } = useCurrentUser()
  const { threadId, selectedThreadData } = useMessagingState()
  const [setUnread] = useUpdateHasUnreadMessagesMutation()
  const userId = currentUser?._id

  async function markRead() {
    if (!threadId || !userId) return
    await setUnread({ variables: { threadId, userId, hasUnreadMessages: false } })
    markThreadRead(cache, userId, threadId)
  }
  const tryMarkRead = () => markRead().catch(() => undefined)

  const isUnread = selectedThreadData?._id === threadId && userId !== undefined && hasUnreadMessages(selectedThreadData, userId)
  const markReadNow = useEffectEvent(tryMarkRead)
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when a conversation is opened, and when its record says that it is unread
  useEffect(() => {
    markReadNow()
  }, [threadId, userId, isUnread])
  return tryMarkRead
}

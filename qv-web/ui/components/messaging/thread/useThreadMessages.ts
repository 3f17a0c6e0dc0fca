import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { ChangeAction, Collection, PolicyType } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageUpdateFragment } from 'qv-core/graphql/message/generated/fragments'
import { useAddMessageMutation, useDeleteMessageMutation, useUpdateMessageMutation } from 'qv-core/graphql/message/generated/mutations'
import { GetMessagesForThread, type GetMessagesForThreadQueryVariables } from 'qv-core/graphql/message/generated/queries'
import { OnMessageUpdate } from 'qv-core/graphql/message/generated/subscriptions'
import { useReportViolationMutation } from 'qv-core/graphql/violation/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useAction } from '../../generic/useAction'
import { useMessagingState } from '../MessagingProvider'
import { toAttachmentInput } from '../messageAttachment'
import { type MessageDraft, useMessageDrafts } from '../messageDraft'
import { addMessageToCache, fetchMissedMessages, markMessageFlagged, removeMessageFromCache } from './cachedMessages'
import { useThreadRead } from './useThreadRead'

const log = logger('useThreadMessages')

/** How far above the viewport older messages are prefetched, in px, so that users don't reach the end of the list. */
const PREFETCH_DISTANCE = 2500
/** The number of older messages per page. Rendering more at once would make scrolling stutter. */
const NEXT_PAGE_SIZE = 20

/** The messages of the open conversation, and the user's actions on them. */
export function useThreadMessages({ scrollToBottomOfThread }: { scrollToBottomOfThread(): void }) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const { threadId, focusMessageInput } = useMessagingState()
  const { currentUser } = useCurrentUser()
  const getDraft = useMessageDrafts()
  const [messageBeingEdited, setMessageBeingEdited] = useState<string>()

  const [sendMessage] = useAddMessageMutation()
  const [changeMessage, edit] = useUpdateMessageMutation()
  const [removeMessage] = useDeleteMessageMutation()
  const [reportViolation] = useReportViolationMutation()

  const variables: GetMessagesForThreadQueryVariables = { threadId }
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: { query: GetMessagesForThread, options: { variables, skip: !threadId } },
    visibleOffset: PREFETCH_DISTANCE,
    async customNextPage({ data, fetchMore }) {
      const { hasMore, cursor } = data?.getMessagesForThread ?? {}
      if (hasMore) await fetchMore({ variables: { cursor, limit: NEXT_PAGE_SIZE } }).catch(() => undefined)
    },
  })

  const markRead = useThreadRead()
  const catchUp = () => fetchMissedMessages(client, threadId).catch(() => undefined)

  const handleUpdate = useEffectEvent(({ action, message }: Partial<MessageUpdateFragment>) => {
    if (!message) return
    if (action === ChangeAction.Delete) removeMessageFromCache(client.cache, message._id)
    else if (action !== ChangeAction.Update && message.__typename === 'Message') {
      addMessageToCache(client.cache, threadId, message)
      if (message.author?._id === currentUser?._id) getDraft(threadId).markArrived(message.text ?? '')
      markRead()
    }
  })

  function subscribeToMessageUpdates() {
    const subscription = client
      .subscribe({ query: OnMessageUpdate, variables: { threadId } })
      .subscribe({ next: ({ data }) => handleUpdate(data?.messageUpdate ?? {}), error: (error) => log.error(error) })
    return () => subscription.unsubscribe()
  }

  const draft = getDraft(messageBeingEdited ?? threadId)

  // While an edit is open, its message can change on another device. Follow it until the user changes the text here.
  const currentText = queryResult.data?.getMessagesForThread?.messages?.find(({ _id }) => _id === messageBeingEdited)?.text
  const followMessage = useEffectEvent((text: string) => {
    const { draft: edit } = draft.getState()
    if (edit.message === edit.original && text !== edit.original) draft.fill({ ...edit, message: text, original: text })
  })
  useEffect(() => {
    if (currentText != null) followMessage(currentText)
  }, [currentText])

  /** Empties the message field. After an edit, the previous draft is shown again. */
  function resetMessage() {
    draft.fill({ message: '' })
    setMessageBeingEdited(undefined)
  }

  /** Returns to the new message. The unfinished edit is kept in its draft. */
  const pauseEdit = () => setMessageBeingEdited(undefined)

  async function submitMessageForm({ message: text, attachment }: MessageDraft) {
    const content = { text, ...toAttachmentInput(attachment) }
    if (messageBeingEdited) {
      // What is typed from now on is a new message.
      pauseEdit()
      return changeMessage({ variables: { input: { messageId: messageBeingEdited, ...content } } })
    }
    await sendMessage({
      variables: { input: { threadId, ...content } },
      update: (cache, { data }) => data?.addMessage && addMessageToCache(cache, threadId, data.addMessage),
    })
    scrollToBottomOfThread()
  }

  /** Continues an unfinished edit of this message, if there is one. If its text is unchanged, the message may be newer. */
  function editMessage(messageId: string, text: string) {
    const edited = getDraft(messageId)
    const { draft } = edited.getState()
    if (!draft.message || draft.message === draft.original) edited.fill({ ...draft, message: text, original: text })
    setMessageBeingEdited(messageId)
    focusMessageInput()
  }

  const confirmation = t('common:imports.qvWeb.ui.components.messaging.thread.threadMessage.delete_confirmation', 'Delete this message?')
  const [deleteMessage, removal] = useAction(
    async (messageId: string, _text: string) => {
      await removeMessage({ variables: { messageId }, update: (cache) => removeMessageFromCache(cache, messageId) })
      if (messageId === messageBeingEdited) resetMessage()
    },
    { confirm: (_id, text) => `${confirmation}\n\n${text}`, confirmLabel: t('common:global.verbs.delete', 'Delete'), isDestructive: true },
  )

  const [flagMessage, report] = useAction((messageId: string) =>
    reportViolation({
      variables: {
        input: {
          subjectId: messageId,
          subjectType: Collection.Message,
          violation: PolicyType.GroupPolicy,
          description: 'User flagged a DM',
        },
      },
      update: (cache, { data }) => data?.reportViolation && markMessageFlagged(cache, messageId, data.reportViolation),
    }),
  )

  // A memoized bubble keeps the methods of its first render. These wrappers always call the latest version.
  const methods = { editMessage, deleteMessage, flagMessage }
  const latest = useRef(methods)
  latest.current = methods
  const [stableMethods] = useState<typeof methods>(() => ({
    editMessage: (...message) => latest.current.editMessage(...message),
    deleteMessage: (...message) => latest.current.deleteMessage(...message),
    flagMessage: (...message) => latest.current.flagMessage(...message),
  }))

  return {
    current: { draft, methods: { resetMessage, pauseEdit, submitMessageForm } },
    existing: {
      state: {
        messageBeingEdited,
        isMessageBeingEdited: messageBeingEdited !== undefined,
        isChanging: edit.loading || removal.isRunning || report.isRunning,
      },
      methods: stableMethods,
    },
    cumulative: { getMessages: () => queryResult, subscribeToMessageUpdates, catchUp, setOldest: setRef },
  }
}

export type ThreadMessages = ReturnType<typeof useThreadMessages>

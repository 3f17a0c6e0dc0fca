import type { ApolloCache, ApolloClient } from '@apollo/client'
import { referenceTo, updateCachedList } from 'qv-core/client/listUpdates'
import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { GetMessagesForThread, type GetMessagesForThreadQuery } from 'qv-core/graphql/message/generated/queries'
import type { ViolationReportFragment } from 'qv-core/graphql/violation/generated/fragments'
import { logger } from 'qv-core/services/logger'

// Keep the cached messages of a conversation in sync with live events. Edited messages need no code here: the cache is normalized.

const log = logger('cachedMessages')

/** Page size for catching up when the user has read far back. */
const PAGE_SIZE = 100

type Message = MessageFragmentOmitThreadFragment
type MessagesPage = NonNullable<GetMessagesForThreadQuery['getMessagesForThread']>

/** Logs the error of a cache update, which would otherwise break the whole screen. */
function tryCacheUpdate(change: () => void) {
  try {
    change()
  } catch (error) {
    log.error(error)
  }
}

function updatePage(cache: ApolloCache, threadId: string, change: (page: MessagesPage) => MessagesPage) {
  cache.updateQuery({ query: GetMessagesForThread, variables: { threadId }, overwrite: true }, (data) => {
    if (!data?.getMessagesForThread) throw new Error('Nothing in cache for getMessagesForThread!')
    return { getMessagesForThread: change(data.getMessagesForThread) }
  })
}

const messagesOf = ({ messages }: MessagesPage) => messages ?? []
const includesMessage = (page: MessagesPage, _id: string) => messagesOf(page).some((message) => message._id === _id)

/** A sent message arrives twice, as the mutation's result and over the socket, but is only added once. */
export const addMessageToCache = (cache: ApolloCache, threadId: string, message: Pick<Message, '__typename' | '_id'>) =>
  updateCachedList(cache, { field: 'getMessagesForThread', key: { threadId }, list: 'messages' }, (messages) => {
    const reference = referenceTo(cache, message)
    return messages.some(({ __ref }) => __ref === reference.__ref) ? messages : [...messages, reference]
  })

export const removeMessageFromCache = (cache: ApolloCache, _id: string) =>
  tryCacheUpdate(() => {
    cache.evict({ id: cache.identify({ __typename: 'Message', _id }) })
    cache.gc()
  })

export const markMessageFlagged = (cache: ApolloCache, messageId: string, report: ViolationReportFragment) =>
  cache.modify({ id: cache.identify({ __typename: 'Message', _id: messageId }), fields: { userReportedViolations: () => [report] } })

/**
 * Merges the server's newest messages into the cached page. `loaded` are the messages that were cached when the request was sent. Of these,
 * only messages older than the new page are kept. Messages that arrived during the request are kept too. If the pages have no message in
 * common, there is a gap between them, and the list starts again with the new page.
 */
export function mergeNewestPage(page: MessagesPage, newest: MessagesPage, loaded = messagesOf(page)): MessagesPage {
  const fresh = messagesOf(newest)
  const isLoaded = ({ _id }: Message) => loaded.some((message) => message._id === _id)
  const added = messagesOf(page).filter((message) => !isLoaded(message) && !includesMessage(newest, message._id))
  const oldestFresh = fresh.map(({ created }) => created ?? '').sort()[0]
  const older = newest.hasMore && fresh.some(isLoaded) ? loaded.filter(({ created }) => (created ?? '') < oldestFresh) : []
  const messages = [...added, ...fresh, ...older]
  return older.length > 0 ? { ...page, messages } : { ...newest, messages }
}

/** Fetches messages that were added, edited or deleted while no events arrived, as far back as the user has read. */
export async function fetchMissedMessages({ cache, query }: ApolloClient, threadId: string) {
  const fetchPage = async (variables: { cursor?: string | null; limit?: number } = {}) => {
    const { data } = await query({ query: GetMessagesForThread, variables: { threadId, ...variables }, fetchPolicy: 'no-cache' })
    return data?.getMessagesForThread
  }
  const stored = cache.readQuery({ query: GetMessagesForThread, variables: { threadId } })
  const loaded = stored?.getMessagesForThread ? messagesOf(stored.getMessagesForThread) : []
  const oldest = loaded.map(({ created }) => created ?? '').sort()[0] ?? ''

  let newest = await fetchPage()
  while (
    newest?.hasMore &&
    loaded.some(({ _id }) => includesMessage(newest!, _id)) &&
    messagesOf(newest).every(({ created }) => (created ?? '') > oldest)
  ) {
    const older = await fetchPage({ cursor: newest.cursor, limit: PAGE_SIZE })
    if (!older?.messages?.length) break
    newest = { ...older, messages: [...messagesOf(newest), ...older.messages] }
  }
  if (newest) tryCacheUpdate(() => updatePage(cache, threadId, (page) => mergeNewestPage(page, newest, loaded)))
}

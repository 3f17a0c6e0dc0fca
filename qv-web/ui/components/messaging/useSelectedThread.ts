import { useFragment } from '@apollo/client/react'
import { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useGetMessageThreadQuery } from 'qv-core/graphql/message/generated/queries'
import { useEffect } from 'react'
import { useMessagingActions } from './MessagingProvider'

/** Copies the conversation of the URL into the shared state: first from the cached inbox, then after each change. */
export function useSelectedThread(threadId: string | undefined) {
  const { setSelectedThreadData } = useMessagingActions()
  useGetMessageThreadQuery({
    variables: { threadId: threadId ?? '' },
    skip: !threadId,
  })
  const { data, dataState } = useFragment({
    fragment: MessageThreadFragment,
    fragmentName: 'MessageThreadFragment',
    from: threadId ? { __typename: 'MessageThread', _id: threadId } : null,
  })
  const thread = dataState === 'complete' ? data : undefined
  useEffect(() => {
    if (thread) setSelectedThreadData(thread)
  }, [thread, setSelectedThreadData])
}

import { useLocation, useParams } from 'react-router'

/** The current view of the messages pages, according to the URL. */
export function useMessagesLocation() {
  const { pathname } = useLocation()
  const { threadId } = useParams()
  const form = /^\/messages\/(new|edit)\b/.exec(pathname)?.[1] as 'new' | 'edit' | undefined
  return { view: form ?? (threadId ? 'thread' : 'inbox'), threadId } as const
}

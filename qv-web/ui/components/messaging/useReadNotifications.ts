import { useEffect, useEffectEvent } from 'react'
import { usePagedNotifications } from '../notification/usePagedNotifications'

/** Whoever has a conversation open needs no more notice of it. */
export function useReadNotifications(threadId: string | undefined) {
  const { unreadNotifications, markNotificationsRead } = usePagedNotifications()
  const about = unreadNotifications
    .filter(({ messageDetails }) => threadId && messageDetails?.cta?.link?.includes(threadId))
    .map(({ _id }) => _id)
  const markRead = useEffectEvent(() => {
    if (about.length > 0) markNotificationsRead(about).catch(() => undefined)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: one request for the same notifications
  useEffect(markRead, [about.join()])
}

import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { type RefObject, startTransition, useEffect, useRef, useState } from 'react'
import { MessageBubble } from './MessageBubble'
import { MessageDateDivider } from './MessageDateDivider'
import type { ThreadEntry } from './threadLayout'
import type { ThreadMessages } from './useThreadMessages'

export interface MessageRowsProps {
  entries: readonly ThreadEntry<MessageFragmentOmitThreadFragment>[]
  methods: ThreadMessages['existing']['methods']
  messageBeingEdited: string | undefined
}

/** Some messages of a long conversation. Far from the screen no more is left of them than their height. */
export function MessageChunk({ isNewest, ...rows }: MessageRowsProps & { isNewest: boolean }) {
  const chunk = useRef<HTMLDivElement>(null)
  const farHeight = useOffscreenHeight(chunk)
  const height = isNewest ? undefined : farHeight
  return (
    <div ref={chunk} style={{ height }}>
      {height === undefined && <MessageRows {...rows} />}
    </div>
  )
}

const MessageRows = ({ entries, methods, messageBeingEdited }: MessageRowsProps) =>
  entries.map(({ message, hasDivider, beginsRun }) => (
    <div key={message._id} className={`message-list-row ${beginsRun ? 'message-list-turn' : ''}`.trimEnd()}>
      {hasDivider && <MessageDateDivider created={message.created} />}
      <MessageBubble message={message} methods={methods} isActive={message._id === messageBeingEdited} beginsRun={beginsRun} />
    </div>
  ))

const OFFSCREEN_MARGIN = '2000px'

/** How high an element was when it went far away from what is seen of the list around it; undefined while it is near. */
function useOffscreenHeight(element: RefObject<HTMLElement | null>) {
  const [height, setHeight] = useState<number>()
  useEffect(() => {
    const root = element.current!.closest('.thread-messages')
    const follow = (observed: IntersectionObserverEntry[]) => {
      const { isIntersecting, boundingClientRect } = observed.at(-1)!
      // Scrolling comes before what isn't on screen yet.
      startTransition(() => setHeight(isIntersecting ? undefined : boundingClientRect.height))
    }
    const observer = new IntersectionObserver(follow, { root, rootMargin: OFFSCREEN_MARGIN })
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [element])
  return height
}

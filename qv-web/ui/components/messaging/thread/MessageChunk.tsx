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

/** Part of a long conversation. Far from the viewport, its messages are replaced by an empty element of the same height. */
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

/** The element's height when it moved far out of view; undefined while it is near the visible part of its list. */
function useOffscreenHeight(element: RefObject<HTMLElement | null>) {
  const [height, setHeight] = useState<number>()
  useEffect(() => {
    const root = element.current!.closest('.thread-messages')
    const updateHeight = (observed: IntersectionObserverEntry[]) => {
      const { isIntersecting, boundingClientRect } = observed.at(-1)!
      // Scrolling takes priority over rendering what isn't visible yet.
      startTransition(() => setHeight(isIntersecting ? undefined : boundingClientRect.height))
    }
    const observer = new IntersectionObserver(updateHeight, { root, rootMargin: OFFSCREEN_MARGIN })
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [element])
  return height
}

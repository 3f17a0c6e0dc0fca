import type { MessageFragmentOmitThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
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
  const { isFar, height, count } = useDistance(chunk, rows.entries.length)
  if (isFar && !isNewest) return <div ref={chunk} style={{ height }} />
  // Pictures that come back take a moment: until then the old height holds what is on screen in its place.
  const minHeight = isNewest || count !== rows.entries.length ? undefined : height
  return (
    <div ref={chunk} style={{ minHeight }}>
      <MessageRows {...rows} />
    </div>
  )
}

const MessageRows = ({ entries, methods, messageBeingEdited }: MessageRowsProps) =>
  entries.map(({ message, hasDivider, hideAuthor }) => (
    <div key={message._id} className={`message-list-row ${hideAuthor ? '' : 'message-list-turn'}`.trimEnd()}>
      {hasDivider && <MessageDateDivider created={message.created} />}
      <MessageBubble message={message} methods={methods} isActive={message._id === messageBeingEdited} hideAuthor={hideAuthor} />
    </div>
  ))

const FAR = '2000px'

interface Distance {
  isFar: boolean
  /** How high the element was when it went away, and how much was in it. */
  height?: number
  count?: number
}

/** Whether an element is far from what is seen of the list around it. */
function useDistance(element: RefObject<HTMLElement | null>, count: number) {
  const [distance, setDistance] = useState<Distance>({ isFar: false })
  const move = useEffectEvent(({ isIntersecting, boundingClientRect: { height } }: IntersectionObserverEntry) =>
    setDistance((before) => (isIntersecting || before.isFar ? { ...before, isFar: !isIntersecting } : { isFar: true, height, count })),
  )
  useEffect(() => {
    const root = element.current!.closest('.thread-messages')
    const observer = new IntersectionObserver((observed) => move(observed.at(-1)!), { root, rootMargin: FAR })
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [element])
  return distance
}

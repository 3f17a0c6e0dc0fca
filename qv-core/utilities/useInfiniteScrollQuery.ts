import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useQuery } from '@apollo/client/react'
import { useDeferredValue, useEffect, useRef, useState } from 'react'

/** Whether the element is on screen, or as near to it as the offset. */
export function useOnScreen(element: Element | null, offset = 0, throttleTime = 100) {
  const [isVisible, setVisible] = useState(false)
  useEffect(() => {
    if (!element) return setVisible(false)
    // Browsers that don't know the last two do without: they look at every frame, and only the page itself has the margin.
    const options = { rootMargin: `${offset}px`, scrollMargin: `${offset}px`, delay: throttleTime }
    const observer = new IntersectionObserver((entries) => setVisible(entries.at(-1)?.isIntersecting ?? false), options)
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, offset, throttleTime])
  return isVisible
}

/** Scrolling tells itself many times a second; a server in trouble isn't asked as often. */
const RETRY_DELAY = 1000

interface Page {
  hasMore?: boolean
  cursor?: string | null
}

// Nobody asks for partial data: what there is, is whole.
type Result<Data, Variables extends OperationVariables> = useQuery.Result<Data, Variables, 'empty' | 'complete'>

interface InfiniteScrollOptions<Data, Variables extends OperationVariables> {
  query: { query: TypedDocumentNode<Data, Variables>; options?: useQuery.Options<Data, Variables> }
  /** How many pixels before the end of the list the next page is asked for. */
  visibleOffset?: number
  throttleTime?: number
  customNextPage?(result: Result<Data, Variables>, sentinel: Element | null): unknown
}

/** A list that grows while it is scrolled. `setRef` takes the element at its end. */
export function useInfiniteScrollQuery<Data, Variables extends OperationVariables>({
  query: { query, options },
  visibleOffset = 0,
  throttleTime = 100,
  customNextPage,
}: InfiniteScrollOptions<Data, Variables>) {
  const queryResult = useQuery<Data, Variables>(query, { ...options, notifyOnNetworkStatusChange: true } as never) as Result<
    Data,
    Variables
  >
  const { data, loading, fetchMore } = queryResult
  const [sentinel, setRef] = useState<Element | null>(null)
  const isVisible = useOnScreen(sentinel, visibleOffset, throttleTime)
  const page = data && (Object.values(data)[0] as Page | null | undefined)

  async function getNextPage() {
    if (loading) return
    if (customNextPage) return customNextPage(queryResult, sentinel)
    if (page?.hasMore) await fetchMore({ variables: { cursor: page.cursor } as never }).catch(() => undefined)
  }

  // A long list draws what has come while the person scrolls on. Until it is there, nobody knows whether more is wanted.
  const isDrawn = useDeferredValue(data) === data

  // A short page leaves the end of the list on screen, so the next one follows. A page that failed is only asked for
  // again when the person scrolls or is online again: the end of a short list never leaves the screen.
  const asked = useRef<unknown>(undefined)
  const askedAt = useRef(0)
  useEffect(() => {
    if (!isVisible) asked.current = undefined
    if (!isVisible || loading || !data || !isDrawn) return
    if (asked.current !== data) {
      asked.current = data
      askedAt.current = Date.now()
      getNextPage()
      return
    }
    const waiting = new AbortController()
    function askAgain() {
      if (Date.now() - askedAt.current < RETRY_DELAY) return
      askedAt.current = Date.now()
      getNextPage()
    }
    for (const event of ['scroll', 'online']) window.addEventListener(event, askAgain, { capture: true, signal: waiting.signal })
    return () => waiting.abort()
  })

  return { getNextPage, setRef, queryResult }
}

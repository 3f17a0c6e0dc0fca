import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useQuery } from '@apollo/client/react'
import { useDeferredValue, useEffect, useRef, useState } from 'react'

/** Whether the element is on screen, or at most `offset` pixels away from it. */
export function useOnScreen(element: Element | null, offset = 0, throttleTime = 100) {
  const [isVisible, setVisible] = useState(false)
  useEffect(() => {
    if (!element) return setVisible(false)
    // Browsers without `scrollMargin` and `delay` ignore them: they report every frame, and the offset only applies to the page's own
    // scrolling.
    const options = { rootMargin: `${offset}px`, scrollMargin: `${offset}px`, delay: throttleTime }
    const observer = new IntersectionObserver((entries) => setVisible(entries.at(-1)?.isIntersecting ?? false), options)
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, offset, throttleTime])
  return isVisible
}

/** Scrolling fires many events per second; a failing server must not get a request for each. In ms. */
const RETRY_DELAY = 1000

interface Page {
  hasMore?: boolean
  cursor?: string | null
}

// The result is never partial, because `returnPartialData` isn't used.
type Result<Data, Variables extends OperationVariables> = useQuery.Result<Data, Variables, 'empty' | 'complete'>

interface InfiniteScrollOptions<Data, Variables extends OperationVariables> {
  query: { query: TypedDocumentNode<Data, Variables>; options?: useQuery.Options<Data, Variables> }
  /** Distance to the end of the list, in pixels, at which the next page is loaded. */
  visibleOffset?: number
  throttleTime?: number
  customNextPage?(result: Result<Data, Variables>, sentinel: Element | null): unknown
}

/** A paginated list that loads more while it is scrolled. `setRef` takes the element at its end. */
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

  // Rendering a long list is deferred while the user scrolls. Only once it has rendered is it clear whether another page is needed.
  const isRendered = useDeferredValue(data) === data

  // After a short page the end of the list is still on screen, so the next page follows. A failed page is only retried when the user
  // scrolls or is online again, because the end of a short list never leaves the screen.
  const requestedAfter = useRef<unknown>(undefined)
  const requestedAt = useRef(0)
  useEffect(() => {
    if (!isVisible) requestedAfter.current = undefined
    if (!isVisible || loading || !data || !isRendered) return
    if (requestedAfter.current !== data) {
      requestedAfter.current = data
      requestedAt.current = Date.now()
      getNextPage()
      return
    }
    const listening = new AbortController()
    function retry() {
      if (Date.now() - requestedAt.current < RETRY_DELAY) return
      requestedAt.current = Date.now()
      getNextPage()
    }
    for (const event of ['scroll', 'online']) window.addEventListener(event, retry, { capture: true, signal: listening.signal })
    return () => listening.abort()
  })

  return { getNextPage, setRef, queryResult }
}

import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { memo, type ReactNode, startTransition, useDeferredValue, useLayoutEffect, useRef, useState } from 'react'
import { PENDING_SCREEN } from '../generic/lazyScreen'

/** Cards this close to the viewport are rendered: about two screen heights. */
const MARGIN = '1500px'
const DEFAULT_HEIGHT = 420
/** Minimum height of the top bar and the page's heading, in px. */
const HEADER_HEIGHT = 180
/** Cards in this area are rendered immediately. Read only once, because innerHeight can force a layout of the whole page. */
const FIRST_SCREEN = (globalThis.innerHeight ?? 0) - HEADER_HEIGHT
/** Cards are rendered in batches of this height, one per frame: several rows, or one post. */
const HEIGHT_PER_FRAME = 600

type Notify = (isNear: boolean, height: number) => void
/** Measured heights by card id, so that a list that is shown again has its full length before its cards are rendered. */
const heights = new Map<string, number>()
const observed = new Map<Element, Notify>()
/** Cards near the viewport that aren't rendered yet, with their heights. */
const queued = new Map<Element, number>()
let observer: IntersectionObserver | undefined

/** Renders the next batch as a transition, so that scrolling stays smooth. */
function renderNext() {
  let renderedHeight = 0
  startTransition(() => {
    for (const [element, height] of queued) {
      if (renderedHeight >= HEIGHT_PER_FRAME) break
      renderedHeight += height
      queued.delete(element)
      observed.get(element)?.(true, height)
    }
  })
  if (queued.size > 0) requestAnimationFrame(renderNext)
}

function observe(element: Element, notify: Notify) {
  observer ??= new IntersectionObserver(
    (entries) => {
      const isRendering = queued.size > 0
      for (const { target, isIntersecting, boundingClientRect } of entries) {
        queued.delete(target)
        if (isIntersecting) queued.set(target, boundingClientRect.height)
        else startTransition(() => observed.get(target)?.(false, boundingClientRect.height))
      }
      if (!isRendering) renderNext()
    },
    { rootMargin: MARGIN, scrollMargin: MARGIN } as IntersectionObserverInit,
  )
  observed.set(element, notify)
  observer.observe(element)
  return () => {
    observed.delete(element)
    queued.delete(element)
    observer?.unobserve(element)
  }
}

interface CardListProps<Card> {
  cards: readonly Card[]
  /** The element around each card. */
  element?: 'div' | 'li'
  /** Height of a card that hasn't been rendered yet, in px. */
  defaultHeight?: number
  /** Keep the function stable, so that only new cards are rendered when the list grows. */
  children(card: Card, index: number): ReactNode
}

/**
 * A virtualized list: cards far from the viewport are replaced by an empty element of the same height. That height must
 * include their margins, or the page would jump in browsers without scroll anchoring.
 */
export function CardList<Card extends { _id: string }>({ cards, children, ...layout }: CardListProps<Card>) {
  // Scrolling and typing take priority over rendering existing cards again.
  const renderCard = useDeferredValue(children as VirtualItemProps['children'])
  return cards.map((card, index) => (
    <VirtualItem key={card._id} id={card._id} card={card} index={index} {...layout}>
      {renderCard}
    </VirtualItem>
  ))
}

interface VirtualItemProps extends Pick<CardListProps<unknown>, 'element' | 'defaultHeight'> {
  id: string
  card: unknown
  index: number
  children(card: unknown, index: number): ReactNode
}

const VirtualItem = memo(function VirtualItem(props: VirtualItemProps) {
  const { id, card, index, element: Wrapper = 'div', defaultHeight = DEFAULT_HEIGHT, children } = props
  const wrapper = useRef<HTMLDivElement & HTMLLIElement>(null)
  const [isNear, setNear] = useState(index * defaultHeight < FIRST_SCREEN)
  const isPrinting = useIsPrinting()
  const isRendered = isNear || isPrinting
  useLayoutEffect(() => {
    const element = wrapper.current!
    const rememberHeight = (height: number) => {
      // The height isn't final while content is still loading.
      if (element.hasChildNodes() && !element.querySelector(PENDING_SCREEN)) heights.set(id, height)
    }
    const unobserve = observe(element, (near, height) => {
      if (!near) rememberHeight(height)
      setNear(near)
    })
    return () => {
      rememberHeight(element.getBoundingClientRect().height)
      unobserve()
    }
  }, [id])
  return (
    <Wrapper ref={wrapper} style={{ display: 'flow-root', height: isRendered ? undefined : (heights.get(id) ?? defaultHeight) }}>
      {isRendered && children(card, index)}
    </Wrapper>
  )
})

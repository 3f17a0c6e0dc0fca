import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { memo, type ReactNode, startTransition, useDeferredValue, useLayoutEffect, useRef, useState } from 'react'
import { PENDING_SCREEN } from '../generic/lazyScreen'

/** About two screens. */
const MARGIN = '1500px'
const DEFAULT_HEIGHT = 420
/** The bar and the page's heading take at least as much. */
const HEADER_HEIGHT = 180
/** What stands there is drawn with the first picture. Asked once: the answer can take the layout of the whole page. */
const FIRST_SCREEN = (globalThis.innerHeight ?? 0) - HEADER_HEIGHT
/** As much is drawn for each frame: several rows, or one post. */
const HEIGHT_PER_FRAME = 600

type Notify = (isNear: boolean, height: number) => void
/** A list that is shown again is as long as it was, before its cards are drawn. */
const heights = new Map<string, number>()
const observed = new Map<Element, Notify>()
/** What has come near and isn't drawn yet, by its height. */
const queued = new Map<Element, number>()
let observer: IntersectionObserver | undefined

/** Scrolling comes before what isn't on screen yet. */
function renderNext() {
  let drawn = 0
  startTransition(() => {
    for (const [element, height] of queued) {
      if (drawn >= HEIGHT_PER_FRAME) break
      drawn += height
      queued.delete(element)
      observed.get(element)?.(true, height)
    }
  })
  if (queued.size > 0) requestAnimationFrame(renderNext)
}

function observe(element: Element, notify: Notify) {
  observer ??= new IntersectionObserver(
    (entries) => {
      const isDrawing = queued.size > 0
      for (const { target, isIntersecting, boundingClientRect } of entries) {
        queued.delete(target)
        if (isIntersecting) queued.set(target, boundingClientRect.height)
        else startTransition(() => observed.get(target)?.(false, boundingClientRect.height))
      }
      if (!isDrawing) renderNext()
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
  /** What stands around each card. */
  element?: 'div' | 'li'
  /** Of a card that was never drawn. */
  defaultHeight?: number
  /** Where it stays the same function, a longer list draws nothing but its new cards. */
  children(card: Card, index: number): ReactNode
}

/**
 * Cards one below the other. Those far from what is on screen keep their height and nothing else; their margins belong to
 * it, or the page would move by them in browsers that don't hold what is read.
 */
export function CardList<Card extends { _id: string }>({ cards, children, ...place }: CardListProps<Card>) {
  // Scrolling and typing come before cards that are only drawn anew.
  const draw = useDeferredValue(children as VirtualItemProps['children'])
  return cards.map((card, index) => (
    <VirtualItem key={card._id} id={card._id} card={card} index={index} {...place}>
      {draw}
    </VirtualItem>
  ))
}

interface VirtualItemProps extends Pick<CardListProps<unknown>, 'element' | 'defaultHeight'> {
  id: string
  card: unknown
  index: number
  children(card: unknown, index: number): ReactNode
}

const VirtualItem = memo(function ListPlace(props: VirtualItemProps) {
  const { id, card, index, element: Wrapper = 'div', defaultHeight = DEFAULT_HEIGHT, children } = props
  const wrapper = useRef<HTMLDivElement & HTMLLIElement>(null)
  const [isNear, setNear] = useState(index * defaultHeight < FIRST_SCREEN)
  const isPrinting = useIsPrinting()
  const isDrawn = isNear || isPrinting
  useLayoutEffect(() => {
    const element = wrapper.current!
    const rememberHeight = (height: number) => {
      // Of a card whose content is still on its way nothing is known.
      if (element.hasChildNodes() && !element.querySelector(PENDING_SCREEN)) heights.set(id, height)
    }
    const leave = observe(element, (near, height) => {
      if (!near) rememberHeight(height)
      setNear(near)
    })
    return () => {
      rememberHeight(element.getBoundingClientRect().height)
      leave()
    }
  }, [id])
  return (
    <Wrapper ref={wrapper} style={{ display: 'flow-root', height: isDrawn ? undefined : (heights.get(id) ?? defaultHeight) }}>
      {isDrawn && children(card, index)}
    </Wrapper>
  )
})

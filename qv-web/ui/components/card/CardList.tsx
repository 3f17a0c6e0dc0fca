import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { memo, type ReactNode, startTransition, useDeferredValue, useLayoutEffect, useRef, useState } from 'react'
import { ARRIVING } from '../generic/lazyScreen'

/** About two screens. */
const MARGIN = '1500px'
const USUAL_HEIGHT = 420
/** The bar and the page's heading take at least as much. */
const ABOVE = 180
/** What stands there is drawn with the first picture. Asked once: the answer can take the layout of the whole page. */
const FIRST_SCREEN = (globalThis.innerHeight ?? 0) - ABOVE
/** As much is drawn for each frame: several rows, or one post. */
const STEP = 600

type Notify = (isNear: boolean, height: number) => void
/** A list that is shown again is as long as it was, before its cards are drawn. */
const heights = new Map<string, number>()
const watched = new Map<Element, Notify>()
/** What has come near and isn't drawn yet, by its height. */
const waiting = new Map<Element, number>()
let observer: IntersectionObserver | undefined

/** Scrolling comes before what isn't on screen yet. */
function drawNext() {
  let drawn = 0
  startTransition(() => {
    for (const [element, height] of waiting) {
      if (drawn >= STEP) break
      drawn += height
      waiting.delete(element)
      watched.get(element)?.(true, height)
    }
  })
  if (waiting.size > 0) requestAnimationFrame(drawNext)
}

function watch(element: Element, notify: Notify) {
  observer ??= new IntersectionObserver(
    (entries) => {
      const isDrawing = waiting.size > 0
      for (const { target, isIntersecting, boundingClientRect } of entries) {
        waiting.delete(target)
        if (isIntersecting) waiting.set(target, boundingClientRect.height)
        else startTransition(() => watched.get(target)?.(false, boundingClientRect.height))
      }
      if (!isDrawing) drawNext()
    },
    { rootMargin: MARGIN, scrollMargin: MARGIN } as IntersectionObserverInit,
  )
  watched.set(element, notify)
  observer.observe(element)
  return () => {
    watched.delete(element)
    waiting.delete(element)
    observer?.unobserve(element)
  }
}

interface CardListProps<Card> {
  cards: readonly Card[]
  /** What stands around each card. */
  element?: 'div' | 'li'
  /** Of a card that was never drawn. */
  usualHeight?: number
  /** Where it stays the same function, a longer list draws nothing but its new cards. */
  children(card: Card, index: number): ReactNode
}

/**
 * Cards one below the other. Those far from what is on screen keep their height and nothing else; their margins belong to
 * it, or the page would move by them in browsers that don't hold what is read.
 */
export function CardList<Card extends { _id: string }>({ cards, children, ...place }: CardListProps<Card>) {
  // Scrolling and typing come before cards that are only drawn anew.
  const draw = useDeferredValue(children as ListPlaceProps['children'])
  return cards.map((card, index) => (
    <ListPlace key={card._id} id={card._id} card={card} index={index} {...place}>
      {draw}
    </ListPlace>
  ))
}

interface ListPlaceProps extends Pick<CardListProps<unknown>, 'element' | 'usualHeight'> {
  id: string
  card: unknown
  index: number
  children(card: unknown, index: number): ReactNode
}

const ListPlace = memo(function ListPlace(props: ListPlaceProps) {
  const { id, card, index, element: Place = 'div', usualHeight = USUAL_HEIGHT, children } = props
  const place = useRef<HTMLDivElement & HTMLLIElement>(null)
  const [isNear, setNear] = useState(index * usualHeight < FIRST_SCREEN)
  const isPrinting = useIsPrinting()
  const isDrawn = isNear || isPrinting
  useLayoutEffect(() => {
    const element = place.current!
    const rememberHeight = (height: number) => {
      // Of a card whose content is still on its way nothing is known.
      if (element.hasChildNodes() && !element.querySelector(ARRIVING)) heights.set(id, height)
    }
    const leave = watch(element, (near, height) => {
      if (!near) rememberHeight(height)
      setNear(near)
    })
    return () => {
      rememberHeight(element.getBoundingClientRect().height)
      leave()
    }
  }, [id])
  return (
    <Place ref={place} style={{ display: 'flow-root', height: isDrawn ? undefined : (heights.get(id) ?? usualHeight) }}>
      {isDrawn && children(card, index)}
    </Place>
  )
})

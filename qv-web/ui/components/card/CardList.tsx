import { memo, type ReactNode, startTransition, useEffect, useRef, useState } from 'react'

/** About two screens. */
const MARGIN = '1500px'
const USUAL_HEIGHT = 420
/** These are there with the first picture. */
const AT_ONCE = 4

type Notify = (isNear: boolean, height: number) => void
const watched = new Map<Element, Notify>()
let observer: IntersectionObserver | undefined

function watch(element: Element, notify: Notify) {
  observer ??= new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting, boundingClientRect } of entries) watched.get(target)?.(isIntersecting, boundingClientRect.height)
    },
    { rootMargin: MARGIN, scrollMargin: MARGIN } as IntersectionObserverInit,
  )
  watched.set(element, notify)
  observer.observe(element)
  return () => {
    watched.delete(element)
    observer?.unobserve(element)
  }
}

interface CardListProps<Card> {
  cards: readonly Card[]
  /** Where it stays the same function, a longer list draws nothing but its new cards. */
  children(card: Card, index: number): ReactNode
}

/** Cards one below the other. Those far from what is on screen keep their height and nothing else. */
export const CardList = <Card extends { _id: string }>({ cards, children }: CardListProps<Card>) =>
  cards.map((card, index) => (
    <ListPlace key={card._id} card={card} index={index}>
      {children as ListPlaceProps['children']}
    </ListPlace>
  ))

interface ListPlaceProps {
  card: unknown
  index: number
  children(card: unknown, index: number): ReactNode
}

const ListPlace = memo(function ListPlace({ card, index, children }: ListPlaceProps) {
  const place = useRef<HTMLDivElement>(null)
  const [{ isNear, height }, setState] = useState({ isNear: index < AT_ONCE, height: USUAL_HEIGHT })
  useEffect(
    () =>
      watch(place.current!, (near, measured) =>
        // Scrolling comes before what isn't on screen yet.
        startTransition(() =>
          setState((state) => (near === state.isNear ? state : { isNear: near, height: near ? state.height : measured })),
        ),
      ),
    [],
  )
  return (
    <div ref={place} style={isNear ? undefined : { height }}>
      {isNear && children(card, index)}
    </div>
  )
})

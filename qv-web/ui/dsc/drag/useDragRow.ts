import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'

interface Row {
  /** Called when another row of the list is dropped on this one. */
  insertBefore(dragged: unknown): void
  item: unknown
  show(state: DragState): void
}

type DragState = 'dragged' | 'target' | undefined

/** All draggable rows. A row can only be dropped on its siblings. */
const rows = new WeakMap<Element, Row>()

/** How far the pointer has to move to start a drag, in px. A shorter move counts as a click. */
const MIN_MOVE = 5

const show = (element: Element | undefined, state: DragState) => element && rows.get(element)?.show(state)

const covers = (element: Element, { clientX: x, clientY: y }: { clientX: number; clientY: number }) => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return x >= left && x < right && y >= top && y < bottom
}

/** Ignores the click that the browser fires at the end of a drag. */
function swallowClick() {
  const stop = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  addEventListener('click', stop, { capture: true })
  setTimeout(() => removeEventListener('click', stop, { capture: true }))
}

/** Moves a row with the pointer, and calls `insertBefore` of the row on which it is dropped. */
function drag(element: HTMLElement, start: globalThis.PointerEvent) {
  const { left, top } = element.getBoundingClientRect()
  const offset = { x: start.clientX - left, y: start.clientY - top }
  const shift = { x: 0, y: 0 }
  const listening = new AbortController()
  let isMoving = false
  let target: Element | undefined

  function move(event: globalThis.PointerEvent) {
    if (!isMoving && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) < MIN_MOVE) return
    if (!isMoving) show(element, 'dragged')
    isMoving = true
    const siblings = [...(element.parentElement?.children ?? [])].filter((sibling) => sibling !== element && rows.has(sibling))
    const next = siblings.find((sibling) => covers(sibling, event))
    if (next !== target) {
      show(target, undefined)
      show(next, 'target')
      target = next
      target?.scrollIntoView({ block: 'nearest', behavior: scrollBehavior() })
    }
    // The list may have scrolled meanwhile.
    const box = element.getBoundingClientRect()
    shift.x += event.clientX - offset.x - box.left
    shift.y += event.clientY - offset.y - box.top
    element.style.translate = `${shift.x}px ${shift.y}px`
  }

  function end(isDropped: boolean) {
    listening.abort()
    element.style.translate = ''
    if (!isMoving) return
    swallowClick()
    show(element, undefined)
    show(target, undefined)
    if (isDropped && target) rows.get(target)?.insertBefore(rows.get(element)?.item)
  }

  const { signal } = listening
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', () => end(true), { signal })
  addEventListener('pointercancel', () => end(false), { signal })
  addEventListener('keydown', ({ key }) => key === 'Escape' && end(false), { signal })
}

const BACKWARD_KEYS = ['ArrowUp', 'ArrowLeft']
const FORWARD_KEYS = ['ArrowDown', 'ArrowRight']

/**
 * Makes a list row sortable by drag and drop. `handle` has the props of its drag handle, which works by mouse, touch and arrow keys.
 * `insertBefore` is called when another row of the list is dropped on this one, and has to move that row here.
 */
export function useDragRow<Item, Element extends HTMLElement>(item: Item, insertBefore: (dragged: Item) => void) {
  const row = useRef<Element>(null)
  const [state, setState] = useState<DragState>()

  useEffect(() => {
    const element = row.current
    if (!element) return
    rows.set(element, { item, insertBefore: insertBefore as Row['insertBefore'], show: setState })
    return () => {
      rows.delete(element)
    }
  })

  function startDrag(event: PointerEvent) {
    if (event.button === 0 && row.current) drag(row.current, event.nativeEvent)
  }

  function moveByKey(event: KeyboardEvent) {
    const isBackward = BACKWARD_KEYS.includes(event.key)
    if (!isBackward && !FORWARD_KEYS.includes(event.key)) return
    event.preventDefault()
    const sibling = isBackward ? row.current?.previousElementSibling : row.current?.nextElementSibling
    const neighbour = sibling && rows.get(sibling)
    if (isBackward) neighbour?.insertBefore(item)
    else if (neighbour) insertBefore(neighbour.item as Item)
  }

  return { row, state, startDrag, handle: { onPointerDown: startDrag, onKeyDown: moveByKey } }
}

import { prefersReducedMotion } from 'qv-core/utilities/prefersReducedMotion'
import { type RefObject, useLayoutEffect, useRef } from 'react'

const TIMING = { duration: 260, easing: 'cubic-bezier(0.2, 0.7, 0.2, 1)' }

/** Animates elements with a flip id from their previous position when the key changes. */
export function useFlip(container: RefObject<HTMLElement | null>, key: string | number) {
  const before = useRef<{ key: string | number; boxes: Map<string, DOMRect> }>(undefined)

  useLayoutEffect(() => {
    const elements = container.current?.querySelectorAll<HTMLElement>('[data-flip-id]') ?? []
    const boxes = new Map([...elements].map((element) => [element.dataset.flipId!, element.getBoundingClientRect()]))
    const previous = before.current
    before.current = { key, boxes }
    if (!previous || previous.key === key || prefersReducedMotion()) return

    for (const element of elements) {
      const from = previous.boxes.get(element.dataset.flipId!)
      const to = boxes.get(element.dataset.flipId!)!
      if (!from || (from.left === to.left && from.width === to.width)) continue
      const scale = `${from.width / (to.width || 1)} 1`
      element.animate([{ transformOrigin: 'left', translate: `${from.left - to.left}px`, scale }, { transformOrigin: 'left' }], TIMING)
    }
  })
}

import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type MouseEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronLeftIcon, ChevronRightIcon } from '../icons'
import './HorizontalScrollMenu.css'
import { scrollDirection } from './pageStrip'

const DRAG_THRESHOLD = 5

interface HorizontalScrollMenuProps {
  children?: ReactNode
  /** Light arrows for a dark background. */
  invert?: boolean
}

/** A row that scrolls sideways by wheel, touch, arrows or dragging. */
export function HorizontalScrollMenu({ children, invert = false }: HorizontalScrollMenuProps) {
  const { t } = useTranslation()
  const row = useRef<HTMLDivElement>(null)
  const drag = useRef<{ x: number; moving: boolean }>(undefined)
  const [ends, setEnds] = useState({ atStart: true, atEnd: true })

  // biome-ignore lint/correctness/useExhaustiveDependencies: other items have other sizes
  useEffect(() => {
    const element = row.current!
    function measure() {
      const scrolled = element.scrollLeft * scrollDirection()
      const atStart = scrolled <= 1
      const atEnd = scrolled + element.clientWidth >= element.scrollWidth - 1
      setEnds((previous) => (previous.atStart === atStart && previous.atEnd === atEnd ? previous : { atStart, atEnd }))
    }
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    for (const item of element.children) sizes.observe(item)
    element.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      element.removeEventListener('scroll', measure)
    }
  }, [children])

  const scroll = (direction: number) =>
    row.current?.scrollBy({ left: direction * scrollDirection() * row.current.clientWidth * 0.8, behavior: scrollBehavior() })

  function move(event: MouseEvent) {
    if (!drag.current) return
    const distance = drag.current.x - event.clientX
    if (Math.abs(distance) <= DRAG_THRESHOLD) return
    if (drag.current.moving) {
      row.current!.scrollLeft += distance
      drag.current.x = event.clientX
    }
    drag.current.moving = true
  }

  const release = () =>
    requestAnimationFrame(() => {
      drag.current = undefined
    })

  /** Ignores the click at the end of a drag. */
  function keepFromClicking(event: MouseEvent) {
    if (!drag.current?.moving) return
    event.preventDefault()
    event.stopPropagation()
  }

  const arrow = (side: 'left' | 'right', hidden: boolean) => (
    <div className={`arrow-wrapper ${side}-arrow-wrapper`} hidden={hidden}>
      <button
        type="button"
        data-repeatable
        className={`horizontal-scroll-menu-arrow horizontal-${side}-arrow ${invert ? 'light' : 'dark'}`}
        aria-label={
          side === 'left'
            ? t('common:imports.qvWeb.ui.dsc.pager.HorizontalScrollMenu.previous', 'Previous items')
            : t('common:imports.qvWeb.ui.dsc.pager.HorizontalScrollMenu.next', 'Next items')
        }
        disabled={hidden}
        onClick={() => scroll(side === 'left' ? -1 : 1)}
      >
        {side === 'left' ? <ChevronLeftIcon /> : <ChevronRightIcon />}
      </button>
    </div>
  )

  return (
    <div className="horizontal-scroll-menu-container">
      {arrow('left', ends.atStart)}
      <div
        ref={row}
        role="group"
        className="horizontal-scroll-menu-row"
        onMouseDown={({ clientX }) => {
          drag.current = { x: clientX, moving: false }
        }}
        onMouseMove={move}
        onMouseUp={release}
        onMouseLeave={release}
        onClickCapture={keepFromClicking}
        onDragStart={(event) => event.preventDefault()}
      >
        {children}
      </div>
      {arrow('right', ends.atEnd)}
    </div>
  )
}

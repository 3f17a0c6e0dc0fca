import { useEffect } from 'react'

/** Whether something that sticks to an edge lies over its middle. */
function isCovered(element: Element) {
  const { x, y, width, height } = element.getBoundingClientRect()
  let cover = document.elementFromPoint(x + width / 2, y + height / 2)
  while (cover && !cover.contains(element) && !element.contains(cover)) {
    if (/sticky|fixed/.test(getComputedStyle(cover).position)) return true
    cover = cover.parentElement
  }
  return false
}

const scrollToFocus = () => {
  const focused = document.activeElement
  if (focused && isCovered(focused)) focused.scrollIntoView({ block: 'center' })
}

/**
 * Whoever walks with the Tab key sees where he is. Browsers take what lies behind a bar for seen; `scroll-padding` would tell
 * them better, but moves the page whenever somebody presses a button of the bar.
 */
export function useVisibleFocus() {
  useEffect(() => {
    const follow = ({ key }: KeyboardEvent) => {
      if (key === 'Tab') setTimeout(scrollToFocus)
    }
    document.addEventListener('keydown', follow, true)
    return () => document.removeEventListener('keydown', follow, true)
  }, [])
}

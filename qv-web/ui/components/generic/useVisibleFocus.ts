import { useEffect } from 'react'

/** Whether a sticky or fixed element covers the element's centre. */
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
 * After Tab, scrolls to the focused element if a sticky bar covers it, which browsers don't do. `scroll-padding` would solve this too, but
 * it would also scroll the page whenever a button in the bar is pressed.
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

const isScroller = ({ scrollHeight, clientHeight }: Element, { overflowY }: CSSStyleDeclaration) =>
  scrollHeight > clientHeight && ['auto', 'scroll'].includes(overflowY)

function scrollerOf(element: Element): Element {
  const parent = element.parentElement
  if (!parent) return document.scrollingElement ?? element
  return isScroller(parent, getComputedStyle(parent)) ? parent : scrollerOf(parent)
}

const topOf = (element: Element) => element.getBoundingClientRect().top

/** The smallest element near the middle of the screen. A large one, such as a whole list, wouldn't move when something is inserted. */
const findElementInView = () =>
  [0.4, 0.5, 0.6]
    .flatMap((fraction) => document.elementFromPoint(innerWidth / 2, innerHeight * fraction) ?? [])
    .reduce<Element | undefined>(
      (smallest, element) => (smallest && smallest.clientHeight <= element.clientHeight ? smallest : element),
      undefined,
    )

/**
 * Scroll anchoring for Safari, which lacks it: keeps what the user is reading in place for some time while content above it changes. At the
 * top of a list nothing is done, so that new entries become visible.
 */
export function keepScrollPosition(milliseconds: number) {
  const anchor = CSS.supports('overflow-anchor', 'auto') ? undefined : findElementInView()
  if (!anchor) return
  const scroller = scrollerOf(anchor)
  const end = performance.now() + milliseconds
  let top = topOf(anchor)
  let scrollTop = scroller.scrollTop
  function adjust(now: number) {
    if (!anchor?.isConnected || now > end) return
    // The user has scrolled.
    if (scroller.scrollTop !== scrollTop) top = topOf(anchor)
    else if (scrollTop > 0) scroller.scrollTop += topOf(anchor) - top
    scrollTop = scroller.scrollTop
    requestAnimationFrame(adjust)
  }
  requestAnimationFrame(adjust)
}

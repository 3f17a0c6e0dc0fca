const isScroller = ({ scrollHeight, clientHeight }: Element, { overflowY }: CSSStyleDeclaration) =>
  scrollHeight > clientHeight && ['auto', 'scroll'].includes(overflowY)

function scrollerOf(element: Element): Element {
  const above = element.parentElement
  if (!above) return document.scrollingElement ?? element
  return isScroller(above, getComputedStyle(above)) ? above : scrollerOf(above)
}

const topOf = (element: Element) => element.getBoundingClientRect().top

/** The smallest element near the middle of the screen. A large one, such as a whole list, wouldn't move when something is inserted. */
const findElementInView = () =>
  [0.4, 0.5, 0.6]
    .flatMap((part) => document.elementFromPoint(innerWidth / 2, innerHeight * part) ?? [])
    .reduce<Element | undefined>((least, each) => (least && least.clientHeight <= each.clientHeight ? least : each), undefined)

/**
 * Scroll anchoring for Safari, which lacks it: keeps what the user is reading in place for some time while content above it changes. At the
 * top of a list nothing is done, so that new entries become visible.
 */
export function keepScrollPosition(milliseconds: number) {
  const read = CSS.supports('overflow-anchor', 'auto') ? undefined : findElementInView()
  if (!read) return
  const scroller = scrollerOf(read)
  const end = performance.now() + milliseconds
  let top = topOf(read)
  let scrolled = scroller.scrollTop
  function follow(now: number) {
    if (!read?.isConnected || now > end) return
    // The user has scrolled.
    if (scroller.scrollTop !== scrolled) top = topOf(read)
    else if (scrolled > 0) scroller.scrollTop += topOf(read) - top
    scrolled = scroller.scrollTop
    requestAnimationFrame(follow)
  }
  requestAnimationFrame(follow)
}

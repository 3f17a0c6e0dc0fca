const isScroller = ({ scrollHeight, clientHeight }: Element, { overflowY }: CSSStyleDeclaration) =>
  scrollHeight > clientHeight && ['auto', 'scroll'].includes(overflowY)

function scrollerOf(element: Element): Element {
  const above = element.parentElement
  if (!above) return document.scrollingElement ?? element
  return isScroller(above, getComputedStyle(above)) ? above : scrollerOf(above)
}

const topOf = (element: Element) => element.getBoundingClientRect().top

/** The smallest thing near the middle of the screen: what holds a whole list stays where it is when something comes into it. */
const findElementInView = () =>
  [0.4, 0.5, 0.6]
    .flatMap((part) => document.elementFromPoint(innerWidth / 2, innerHeight * part) ?? [])
    .reduce<Element | undefined>((least, each) => (least && least.clientHeight <= each.clientHeight ? least : each), undefined)

/**
 * What somebody reads stays where it is while the page above it changes, for so long. Most browsers see to that themselves;
 * Safari doesn't. At its beginning a list shows what is new.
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
    // The reader himself has moved on.
    if (scroller.scrollTop !== scrolled) top = topOf(read)
    else if (scrolled > 0) scroller.scrollTop += topOf(read) - top
    scrolled = scroller.scrollTop
    requestAnimationFrame(follow)
  }
  requestAnimationFrame(follow)
}

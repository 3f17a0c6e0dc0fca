const isScroller = ({ scrollHeight, clientHeight }: Element, { overflowY }: CSSStyleDeclaration) =>
  scrollHeight > clientHeight && ['auto', 'scroll'].includes(overflowY)

function scrollerOf(element: Element): Element {
  const above = element.parentElement
  if (!above) return document.scrollingElement ?? element
  return isScroller(above, getComputedStyle(above)) ? above : scrollerOf(above)
}

const topOf = (element: Element) => element.getBoundingClientRect().top

/** What lies in the middle of the screen. Between two things it is all that holds them, which doesn't move with them. */
const findRead = () =>
  [0.4, 0.5, 0.6]
    .flatMap((part) => document.elementFromPoint(innerWidth / 2, innerHeight * part) ?? [])
    .reduce<Element | undefined>((least, each) => (least && least.clientHeight <= each.clientHeight ? least : each), undefined)

/**
 * What somebody reads stays where it is while the page above it changes, for so long. Most browsers see to that themselves;
 * Safari doesn't. At its beginning a list shows what is new.
 */
export function keepPlace(milliseconds: number) {
  const read = CSS.supports('overflow-anchor', 'auto') ? undefined : findRead()
  if (!read) return
  const scroller = scrollerOf(read)
  let top = topOf(read)
  let scrolled = scroller.scrollTop
  const observer = new MutationObserver(() => {
    if (!read.isConnected) return observer.disconnect()
    if (scrolled > 0 && scroller.scrollTop === scrolled) scroller.scrollTop += topOf(read) - top
    top = topOf(read)
    scrolled = scroller.scrollTop
  })
  observer.observe(document.body, { subtree: true, childList: true, characterData: true })
  setTimeout(() => observer.disconnect(), milliseconds)
}

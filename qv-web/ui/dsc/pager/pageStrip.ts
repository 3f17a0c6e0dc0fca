import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'

/** 1, or -1 in right-to-left languages: rows begin on the right there, and `scrollLeft` is negative. */
export const scrollDirection = () => (document.dir === 'rtl' ? -1 : 1)

// Pages side by side in an element that scrolls.

export const getVisiblePage = ({ scrollLeft, clientWidth }: Element) => Math.abs(Math.round(scrollLeft / clientWidth))

export function scrollToPage(strip: Element, page: number, behavior = scrollBehavior()) {
  strip.scrollTo({ left: page * strip.clientWidth * scrollDirection(), behavior })
}

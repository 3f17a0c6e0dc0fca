/** Places something now, and again whenever the page scrolls or the window changes. Gives the way to stop. */
export function keepPositioned(updatePosition: () => void) {
  updatePosition()
  addEventListener('resize', updatePosition)
  addEventListener('scroll', updatePosition, { capture: true, passive: true })
  return () => {
    removeEventListener('resize', updatePosition)
    removeEventListener('scroll', updatePosition, { capture: true })
  }
}

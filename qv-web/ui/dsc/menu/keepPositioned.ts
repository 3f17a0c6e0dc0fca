/** Updates the position now, and whenever the page scrolls or the window changes. Returns a function to stop. */
export function keepPositioned(updatePosition: () => void) {
  updatePosition()
  addEventListener('resize', updatePosition)
  addEventListener('scroll', updatePosition, { capture: true, passive: true })
  return () => {
    removeEventListener('resize', updatePosition)
    removeEventListener('scroll', updatePosition, { capture: true })
  }
}

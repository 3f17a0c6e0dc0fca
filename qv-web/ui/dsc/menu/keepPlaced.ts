/** Places something now, and again whenever the page scrolls or the window changes. Gives the way to stop. */
export function keepPlaced(place: () => void) {
  place()
  addEventListener('resize', place)
  addEventListener('scroll', place, { capture: true, passive: true })
  return () => {
    removeEventListener('resize', place)
    removeEventListener('scroll', place, { capture: true })
  }
}

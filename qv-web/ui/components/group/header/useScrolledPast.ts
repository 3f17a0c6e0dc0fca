import { useEffect, useState } from 'react'

/** Whether an element is above the top of the viewport. */
export function useScrolledPast(element: Element | null) {
  const [isPast, setIsPast] = useState(false)
  useEffect(() => {
    if (!element) return setIsPast(false)
    // Everything below the top counts as visible, however far away it is.
    const observer = new IntersectionObserver((entries) => setIsPast(!entries.at(-1)?.isIntersecting), {
      rootMargin: '0px 0px 10000000px 0px',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [element])
  return isPast
}

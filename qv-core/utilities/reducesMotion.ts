/** Whether this person asked for less movement. */
export const reducesMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** How a page scrolls by itself. */
export const scrollMotion = (): ScrollBehavior => (reducesMotion() ? 'instant' : 'smooth')

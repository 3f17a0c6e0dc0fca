export const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** For scrolling that the page starts itself. */
export const scrollBehavior = (): ScrollBehavior => (prefersReducedMotion() ? 'instant' : 'smooth')

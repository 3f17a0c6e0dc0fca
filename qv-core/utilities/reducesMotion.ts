/** Whether this person asked for less movement. */
export const reducesMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

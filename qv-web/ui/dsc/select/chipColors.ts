/** The colours of a chip, based on one chosen by a user. The text is readable on every colour. */
export const chipColors = (color: string | null | undefined) =>
  color ? { backgroundColor: `color-mix(in srgb, ${color} 16%, white)`, color: `color-mix(in srgb, ${color} 45%, black)` } : undefined

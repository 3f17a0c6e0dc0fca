/** A chip in a colour that somebody has chosen. Its words stay readable on every one. */
export const chipColors = (color: string | null | undefined) =>
  color ? { backgroundColor: `color-mix(in srgb, ${color} 16%, white)`, color: `color-mix(in srgb, ${color} 45%, black)` } : undefined

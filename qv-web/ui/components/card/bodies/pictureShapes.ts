import type { SyntheticEvent } from 'react'

/** The shapes of pictures seen before, as width by height: a card that is scrolled back into sight has its height at once. */
const shapes = new Map<string, number>()

export const shapeOf = (url: string) => shapes.get(url)

export function rememberShape({ target }: SyntheticEvent, url: string) {
  if (target instanceof HTMLImageElement) shapes.set(url, target.naturalWidth / target.naturalHeight)
}

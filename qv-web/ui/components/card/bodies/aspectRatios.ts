import type { SyntheticEvent } from 'react'

/** The shapes of pictures seen before, as width by height: a card that is scrolled back into sight has its height at once. */
const aspectRatios = new Map<string, number>()

export const getAspectRatio = (url: string) => aspectRatios.get(url)

export function rememberAspectRatio({ target }: SyntheticEvent, url: string) {
  if (target instanceof HTMLImageElement) aspectRatios.set(url, target.naturalWidth / target.naturalHeight)
}

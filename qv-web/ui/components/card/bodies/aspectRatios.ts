import type { SyntheticEvent } from 'react'

/** Aspect ratios (width / height) by URL, so that a card scrolled back into view has its final height immediately. */
const aspectRatios = new Map<string, number>()

export const getAspectRatio = (url: string) => aspectRatios.get(url)

export function rememberAspectRatio({ target }: SyntheticEvent, url: string) {
  if (target instanceof HTMLImageElement) aspectRatios.set(url, target.naturalWidth / target.naturalHeight)
}

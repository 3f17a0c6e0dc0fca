import { cssUrl } from 'qv-core/config/addresses'
import { getBackgroundImageSet } from './backgroundImageSet'
import { getDefaultCoverImage } from './defaultImages'

const COVER_WIDTH = 1200

/** A picture under a black veil that runs from one opacity to another. */
export function getGradientBackgroundStyle(
  image: string | null | undefined,
  topOpacity: number,
  bottomOpacity: number,
  x = '50%',
  y = '50%',
  size = 'cover',
) {
  const top = `rgba(0, 0, 0, ${topOpacity})`
  const veil = `linear-gradient(to bottom, ${top} 0%, ${top} 0%, rgba(0, 0, 0, ${bottomOpacity}) 100%)`
  return {
    background: `${veil}, ${cssUrl(getBackgroundImageSet(image, COVER_WIDTH)[0] ?? getDefaultCoverImage('a'))}  ${x} ${y}/${size} no-repeat slategray`,
  }
}

import { cssUrl } from 'qv-core/config/urls'
import { getBackgroundImageSet } from './backgroundImageSet'
import { getDefaultCoverImage } from './defaultImages'

const COVER_WIDTH = 1200

/** A dark blue that is multiplied with the picture. Plain black would make its colours muddy. */
const darkBlue = (opacity: number) => `rgb(14 42 82 / ${Math.min(opacity * 1.35, 1).toFixed(2)})`

/** A picture with a dark gradient from one opacity to another, as a background for white text. */
export function getGradientBackgroundStyle(
  image: string | null | undefined,
  topOpacity: number,
  bottomOpacity: number,
  x = '50%',
  y = '50%',
  size = 'cover',
) {
  const gradient = `linear-gradient(to bottom, ${darkBlue(topOpacity)}, ${darkBlue(bottomOpacity)})`
  return {
    background: `${gradient}, ${cssUrl(getBackgroundImageSet(image, COVER_WIDTH)[0] ?? getDefaultCoverImage('a'))}  ${x} ${y}/${size} no-repeat slategray`,
    backgroundBlendMode: 'multiply, normal',
  }
}

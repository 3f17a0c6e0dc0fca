import { cssUrl } from 'qv-core/config/urls'
import { getBackgroundImageSet } from './backgroundImageSet'
import { getDefaultCoverImage } from './defaultImages'

const COVER_WIDTH = 1200

/** Night over the picture: multiplied with it, so that its colours stay colours where black would turn them to mud. */
const night = (opacity: number) => `rgb(14 42 82 / ${Math.min(opacity * 1.35, 1).toFixed(2)})`

/** A picture that darkens from one opacity to another, for white words on it. */
export function getGradientBackgroundStyle(
  image: string | null | undefined,
  topOpacity: number,
  bottomOpacity: number,
  x = '50%',
  y = '50%',
  size = 'cover',
) {
  const veil = `linear-gradient(to bottom, ${night(topOpacity)}, ${night(bottomOpacity)})`
  return {
    background: `${veil}, ${cssUrl(getBackgroundImageSet(image, COVER_WIDTH)[0] ?? getDefaultCoverImage('a'))}  ${x} ${y}/${size} no-repeat slategray`,
    backgroundBlendMode: 'multiply, normal',
  }
}

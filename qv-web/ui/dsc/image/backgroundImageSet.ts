import { cssUrl } from 'qv-core/config/urls'
import { generateImageSrcSet, getImageProvider, parseSrcSet, resizeAndChangeImageQuality } from 'qv-core/services/images/imageUrls'

/** The source for `ImageSetBackground`: the URL and, if the file service can resize the picture, one URL per screen density. */
export function getBackgroundImageSet(url?: string | null, width = 300, fix = true): [src?: string, srcSet?: string] {
  if (!url) return []
  const provider = getImageProvider(url)
  if (provider === null || provider === 'unsplash' || url.includes('.gif')) return [url]
  const widths = [width, 2 * width, 3 * width, 4 * width]
  const sizes = parseSrcSet(generateImageSrcSet(url, widths, { fix }))
  return [resizeAndChangeImageQuality(url, width, 75, { fix }), sizes.map(([url], index) => `${cssUrl(url)} ${index + 1}x`).join(', ')]
}

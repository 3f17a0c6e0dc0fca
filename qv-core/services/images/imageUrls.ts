/** Resizes and optimizes images through the parameters of their URL. URLs of unknown hosts are returned unchanged. */
import { getImageProvider, IMAGE_PROVIDERS, type ImageOptions } from './imageProviders'

export { getImageProvider, type ImageOptions, parseSrcSet } from './imageProviders'

export const DEFAULT_SRCSET_WIDTHS = [200, 400, 600]

function providerOf(url: string) {
  const key = getImageProvider(url)
  return key && IMAGE_PROVIDERS[key]
}

export const changeImageQuality = (url: string, quality: number) => providerOf(url)?.changeQuality(url, quality) ?? url

export const fixImageUrl = (url: string, mimetype?: string, webp = false) => providerOf(url)?.fixUrl(url, mimetype, webp) ?? url

export const generateImageSrcSet = (url: string, widths: readonly number[], options?: ImageOptions) =>
  providerOf(url)?.generateSrcSet(url, widths, options) ?? url

export const resizeAndChangeImageQuality = (url: string, width: number, quality: number, options?: ImageOptions) =>
  providerOf(url)?.resizeAndChangeQuality(url, width, quality, options) ?? url

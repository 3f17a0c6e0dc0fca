import { FILE_CDN_HOST, IMAGE_SEARCH_CDN_HOST } from 'qv-core/rules/ownPictures'
import { fixFileUrl, setTask } from '../files/fileCdn'
import { isOwnFile } from '../files/ownFiles'

export interface ImageOptions {
  mimetype?: string
  /** Also turns the image upright and chooses the best format for the browser. */
  fix?: boolean
  webp?: boolean
}

interface ImageRules {
  fixUrl(url: string, mimetype?: string, webp?: boolean): string
  resizeUrl(url: string, width: number): string
  changeQuality(url: string, quality: number): string
}

export interface ImageProvider extends ImageRules {
  fixSrcSetString(srcSet: string, mimetype?: string, webp?: boolean): string
  resizeAndChangeQuality(url: string, width: number, quality: number, options?: ImageOptions): string
  generateSrcSet(url: string, widths: readonly number[], options?: ImageOptions): string
}

/** Parses a srcset into pairs of URL and descriptor. */
export function parseSrcSet(srcSet: string): [url: string, descriptor: string][] {
  const parts = srcSet.split(/,? /)
  return parts.flatMap((part, index) => (index % 2 ? [[parts[index - 1], part] as [string, string]] : []))
}

const formatSrcSet = (entries: [url: string, descriptor: string][]) => entries.map((entry) => entry.join(' ')).join(', ')

function createProvider(rules: ImageRules): ImageProvider {
  const fixSrcSetString: ImageProvider['fixSrcSetString'] = (srcSet, mimetype, webp) =>
    formatSrcSet(parseSrcSet(srcSet).map(([url, descriptor]) => [rules.fixUrl(url, mimetype, webp), descriptor]))
  const fixUrl: ImageProvider['fixUrl'] = (url, mimetype, webp) =>
    url.includes(' ') ? fixSrcSetString(url, mimetype, webp) : rules.fixUrl(url, mimetype, webp)
  return {
    ...rules,
    fixUrl,
    fixSrcSetString,
    resizeAndChangeQuality(url, width, quality, { mimetype, fix, webp } = {}) {
      const changed = rules.changeQuality(rules.resizeUrl(url, width), quality)
      return fix ? fixUrl(changed, mimetype, webp) : changed
    },
    generateSrcSet(url, widths, { mimetype, fix, webp } = {}) {
      const srcSet = formatSrcSet(widths.map((width) => [rules.resizeUrl(url, width), `${width}w`]))
      return fix ? fixSrcSetString(srcSet, mimetype, webp) : srcSet
    },
  }
}

function setQuery(url: string, name: string, value: string | number): string {
  const [path, query] = url.split('?')
  const params = new URLSearchParams(query)
  params.set(name, String(value))
  return `${path}?${params}`
}

export const IMAGE_PROVIDERS = {
  filestack: createProvider({
    fixUrl: fixFileUrl,
    resizeUrl: (url, width) => setTask(url, 'resize', `resize=width:${width}`),
    changeQuality: (url, quality) => setTask(url, 'quality', `quality=value:${quality}`),
  }),
  unsplash: createProvider({
    fixUrl: (url) => setQuery(url, 'auto', 'format'),
    resizeUrl: (url, width) => setQuery(url, 'w', width),
    changeQuality: (url, quality) => setQuery(url, 'q', quality),
  }),
  /** Files on our own server, which are used without the file service. */
  own: createProvider({
    fixUrl: (url) => url,
    resizeUrl: (url, width) => setQuery(url, 'width', width),
    changeQuality: (url, quality) => setQuery(url, 'quality', quality),
  }),
}

export function getImageProvider(url?: string | null): keyof typeof IMAGE_PROVIDERS | null {
  if (url && isOwnFile(url)) return 'own'
  if (url?.includes(FILE_CDN_HOST)) return 'filestack'
  return url?.includes(IMAGE_SEARCH_CDN_HOST) ? 'unsplash' : null
}

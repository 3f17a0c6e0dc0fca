import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'

// The path of an address in the file service's network is a list of transformation tasks that ends in the file's handle.

export const FILE_API_HOST = 'www.filestackapi.com'

const ROTATE = 'rotate=deg:exif'

export function getUrlParams(url: string): string[] {
  const start = url.indexOf(`${FILE_CDN_HOST}/`)
  if (start < 0) throw new Error(`No address of the file network: ${url}`)
  return url.slice(start + FILE_CDN_HOST.length + 1).split('/')
}

export const getUrlFromUrlParams = (params: string[]) => `https://${FILE_CDN_HOST}/${params.join('/')}`

export const getFilestackHandle = (url: string) => url.split('/').at(-1)!

/** The address with exactly one task of this kind, after the rotation when there is one. */
export function setTask(url: string, kind: string, task: string): string {
  const params = getUrlParams(url).filter((param) => !param.includes(kind))
  return getUrlFromUrlParams(params.toSpliced(params.includes(ROTATE) ? 1 : 0, 0, task))
}

/** Turned as the camera was held, in the best format that the browser takes. */
export function fixFileUrl(url: string, mimetype?: string, webp = false): string {
  const params = getUrlParams(url).filter((param) => param !== ROTATE)
  const handle = params.pop()!
  if (mimetype !== 'image/gif') params.push('auto_image')
  if (webp) params.push('output=format:webp')
  return getUrlFromUrlParams([ROTATE, ...params, handle])
}

function insertFirstTask<Url extends string | null | undefined>(url: Url, task: string): Url {
  if (!url?.includes(`${FILE_CDN_HOST}/`) || url.includes(task)) return url
  return url.replace(`${FILE_CDN_HOST}/`, `${FILE_CDN_HOST}/${task}/`) as Url
}

export const fixImageRotation = <Url extends string | null | undefined>(url: Url) => insertFirstTask(url, ROTATE)

export const toProgressiveJpeg = <Url extends string | null | undefined>(url: Url) => insertFirstTask(url, 'pjpg')

const TYPES_WITHOUT_PREVIEW = ['application/vnd.apple.pages', 'application/vnd.apple.numbers', 'application/x-iwork-keynote-sffkey']

export const fileTypeSupportsPreview = (mimetype: string) => !TYPES_WITHOUT_PREVIEW.includes(mimetype)

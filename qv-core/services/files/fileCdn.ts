import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'

// In URLs of the file service's CDN, the path is a list of transformation tasks followed by the file's handle.

export const FILE_API_HOST = 'www.filestackapi.com'

const ROTATE = 'rotate=deg:exif'

export function getUrlParams(url: string): string[] {
  const start = url.indexOf(`${FILE_CDN_HOST}/`)
  if (start < 0) throw new Error(`Not a URL of the file CDN: ${url}`)
  return url.slice(start + FILE_CDN_HOST.length + 1).split('/')
}

export const getUrlFromUrlParams = (params: string[]) => `https://${FILE_CDN_HOST}/${params.join('/')}`

export const getFilestackHandle = (url: string) => url.split('/').at(-1)!

/** Sets a task and replaces others of the same kind. A rotation must remain the first task. */
export function setTask(url: string, kind: string, task: string): string {
  const params = getUrlParams(url).filter((param) => !param.includes(kind))
  return getUrlFromUrlParams(params.toSpliced(params.includes(ROTATE) ? 1 : 0, 0, task))
}

/** Rotates the image by its EXIF data and lets the service choose the best format for the browser. */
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

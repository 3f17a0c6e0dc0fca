import { APP_CONFIG } from 'qv-core/config/appConfig'
import { isWebAddress } from 'qv-core/config/urls'
import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { isOwnFile } from 'qv-core/services/files/ownFiles'

/** Shows documents that browsers can't show themselves. */
const DOCUMENT_VIEWER = 'https://docs.google.com/viewerng/viewer?embedded=true&url='

const hasHost = (url: string, host: string) => isWebAddress(url) && new URL(url).host === host

/** Whether the file service keeps it. */
export const isStoredFile = (url: string) => hasHost(url, FILE_CDN_HOST) || isOwnFile(url)

/** The address that saves a file, or shows it when it lies elsewhere; nothing for what is no web address. */
export function getDownloadUrl(url: string | null | undefined): string | undefined {
  if (!url) return undefined
  if (isStoredFile(url)) return `${url}${url.includes('?') ? '&' : '?'}dl=true`
  return isWebAddress(url) ? url : undefined
}

/** The address at which a document can be read without any other program. */
export function getPreviewUrl(url: string | null | undefined, hasFilePreview = APP_CONFIG.public.filestack.filePreview) {
  if (!url || isOwnFile(url)) return url || undefined
  if (!isWebAddress(url)) return undefined
  if (!hasFilePreview) return DOCUMENT_VIEWER + encodeURIComponent(url)
  return hasHost(url, FILE_CDN_HOST) && !url.includes('preview') ? url.replace(`${FILE_CDN_HOST}/`, `${FILE_CDN_HOST}/preview/`) : url
}

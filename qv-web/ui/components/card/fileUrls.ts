import { APP_CONFIG } from 'qv-core/config/appConfig'
import { isAppPath, isWebUrl } from 'qv-core/config/urls'
import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { isOwnFile } from 'qv-core/services/files/ownFiles'

/** Displays documents that browsers can't show. */
const DOCUMENT_VIEWER = 'https://docs.google.com/viewerng/viewer?embedded=true&url='

const hasHost = (url: string, host: string) => isWebUrl(url) && new URL(url).host === host

/** Whether the URL belongs to our file storage. */
export const isStoredFile = (url: string) => hasHost(url, FILE_CDN_HOST) || isOwnFile(url)

/** The URL to download a file. Files that are stored elsewhere, and the site's own pictures, open in the browser. */
export function getDownloadUrl(url: string | null | undefined): string | undefined {
  if (!url) return undefined
  if (isStoredFile(url)) return `${url}${url.includes('?') ? '&' : '?'}dl=true`
  return isWebUrl(url) || isAppPath(url) ? url : undefined
}

/** The URL at which a document can be viewed in the browser. */
export function getPreviewUrl(url: string | null | undefined, hasFilePreview = APP_CONFIG.public.filestack.filePreview) {
  if (!url || isOwnFile(url)) return url || undefined
  if (!isWebUrl(url)) return undefined
  if (!hasFilePreview) return DOCUMENT_VIEWER + encodeURIComponent(url)
  return hasHost(url, FILE_CDN_HOST) && !url.includes('preview') ? url.replace(`${FILE_CDN_HOST}/`, `${FILE_CDN_HOST}/preview/`) : url
}

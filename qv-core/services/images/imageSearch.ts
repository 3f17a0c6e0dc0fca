import { serverUrl } from 'qv-core/client/serverUrl'
import { APP_CONFIG } from 'qv-core/config/appConfig'

const API = 'https://api.unsplash.com'
export const IMAGE_SEARCH_SITE = 'https://unsplash.com'
export const IMAGE_SEARCH_REFERRAL = '?utm_source=Quorvane&utm_medium=referral'

const PER_PAGE = 30

interface Photo {
  urls: { raw: string }
  links: { download_location: string }
  user: { name: string; links: { html: string } }
}

export interface FoundImage {
  url: string
  downloadLocation: string
  attributionName: string
  attributionLink: string
}

const accessKey = () => APP_CONFIG.public.unsplash.access_key

/** Whether photos come from the external image search rather than our own server. */
export const isImageSearchExternal = () => accessKey() !== ''

const authorization = () => ({ headers: { Authorization: `Client-ID ${accessKey()}` } })

export async function searchImages(query: string, signal?: AbortSignal): Promise<FoundImage[]> {
  const parameters = new URLSearchParams({ query, page: '1', per_page: String(PER_PAGE) })
  const response = accessKey()
    ? await fetch(`${API}/search/photos?${parameters}`, { ...authorization(), signal })
    : await fetch(serverUrl(`images/search?${parameters}`), { signal })
  const reply = await response.json()
  if (!response.ok) throw new Error(reply.errors?.[0] ?? `Status ${response.status}`)
  return (reply.results as Photo[]).map(({ urls, links, user }) => ({
    url: urls.raw,
    downloadLocation: links.download_location,
    attributionName: user.name,
    attributionLink: `${user.links.html}${IMAGE_SEARCH_REFERRAL}`,
  }))
}

/** The terms of the image search service require reporting each photo that is used. */
export function trackDownload(image: FoundImage) {
  if (accessKey()) fetch(image.downloadLocation, authorization()).catch(() => {})
}

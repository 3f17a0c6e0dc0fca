import { MEDIA_LINK_PATTERNS } from 'qv-core/utilities/patterns'

/** The address at which a film plays inside a page, or false when it lies elsewhere. */
export function getEmbedUrl(address: string | null | undefined, autoplay = false): string | false {
  const youTubeId = MEDIA_LINK_PATTERNS.youtube.exec(address ?? '')?.[7]
  if (youTubeId?.length === 11)
    return `https://www.youtube.com/embed/${encodeURIComponent(youTubeId)}?playsinline=1&v=2${autoplay ? '&autoplay=1' : ''}`
  const vimeoId = MEDIA_LINK_PATTERNS.vimeo.exec(address ?? '')?.[1]
  return vimeoId ? `https://player.vimeo.com/video/${vimeoId}?color=ffffff&byline=0&portrait=0` : false
}

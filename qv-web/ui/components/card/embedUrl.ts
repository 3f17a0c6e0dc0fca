import { MEDIA_LINK_PATTERNS } from 'qv-core/rules/patterns'

/** The pattern for YouTube also matches other URLs, but only video ids have 11 characters. */
export const getYoutubeVideoId = (match: RegExpMatchArray | null) => match?.[7]?.length === 11 && match[7]

/** The URL that plays a video in an iframe, or false if the host isn't supported. */
export function getEmbedUrl(url: string | null | undefined, autoplay = false): string | false {
  const youTubeId = getYoutubeVideoId(MEDIA_LINK_PATTERNS.youtube.exec(url ?? ''))
  if (youTubeId) return `https://www.youtube.com/embed/${encodeURIComponent(youTubeId)}?playsinline=1&v=2${autoplay ? '&autoplay=1' : ''}`
  const vimeoId = MEDIA_LINK_PATTERNS.vimeo.exec(url ?? '')?.[1]
  return vimeoId ? `https://player.vimeo.com/video/${vimeoId}?color=ffffff&byline=0&portrait=0` : false
}

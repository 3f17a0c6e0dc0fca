import { isAppPath } from 'qv-core/config/urls'
import { parseNotificationLink } from 'qv-core/utilities/notificationLink'

const toQuery = (params: object) =>
  Object.entries(params)
    .map((pair) => pair.map((text) => encodeURIComponent(String(text))).join('='))
    .join('&')

/** Where a notification leads: to a page of the client, or to the current page with other query parameters. */
export function notificationDestination(link: unknown, fallback = '/notifications'): string | { search: string } {
  const parsed = parseNotificationLink(link)
  if (parsed?.keyword === 'appendQueryParam') return { search: `?${toQuery(Object(parsed.data.params))}` }
  return isAppPath(parsed?.link) ? parsed.link : fallback
}

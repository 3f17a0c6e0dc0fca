import { isAppPath } from 'qv-core/config/urls'
import { parseNotificationLink } from 'qv-core/utilities/notificationLink'

const toQuery = (params: object) =>
  Object.entries(params)
    .map((pair) => pair.map((text) => encodeURIComponent(String(text))).join('='))
    .join('&')

/** Where a notification or push message leads: a page of the client, or the present page with a further query. */
export function notificationDestination(link: unknown, fallback = '/notifications'): string | { search: string } {
  const parsed = parseNotificationLink(link)
  if (parsed?.keyword === 'appendQueryParam') return { search: `?${toQuery(Object(parsed.data.params))}` }
  return isAppPath(parsed?.link) ? parsed.link : fallback
}

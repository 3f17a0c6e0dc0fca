import { logger } from 'qv-core/services/logger'

const log = logger('notificationLink')

/** Either a path in the client, or a keyword with data that a custom button or page handles. */
export type NotificationLink =
  | { type?: undefined; keyword?: undefined; data?: undefined; link: string }
  | { type: 'custom'; keyword: string; data: Record<string, unknown>; link?: undefined }

function parseData(text: string): Record<string, unknown> {
  try {
    return JSON.parse(text)
  } catch (error) {
    log.error(error)
    return {}
  }
}

/** Parses links like "/g/1" and "custom:groupAccessRequest:{…}". */
export function parseNotificationLink(link: unknown): NotificationLink | null {
  if (typeof link !== 'string' || !link) return null
  const [type, keyword, data] = (link.startsWith('custom:') && link.match(/\w+:|\{.*\}/g)) || []
  if (!type || !keyword || !data) return { link }
  return { type: 'custom', keyword: keyword.slice(0, -1), data: parseData(data) }
}

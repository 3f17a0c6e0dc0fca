import { logError } from '../log'
import { canPush, sendPush } from '../outside/pushMessages'
import { pushTokens } from '../people/pushTokens'
import { plainText } from '../plainText'
import { SITE_NAME } from '../siteName'
import type { NotificationRecord } from './notification'

/** Takes a notification to the phones and browsers of the one whom it tells. */
export async function pushNotification({ _id, user, messageDetails: { title, subtitle, body, cta } }: NotificationRecord) {
  if (!canPush()) return
  const message = { title: subtitle || title || SITE_NAME, body: plainText(body), data: { id: _id, link: cta?.link ?? '' } }
  for (const device of pushTokens.list({ userId: user })) {
    try {
      if (!(await sendPush(device.token, message))) pushTokens.remove(device._id)
    } catch (error) {
      logError('A push message', error)
    }
  }
}

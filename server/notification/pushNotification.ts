import { isRevoked } from '../account/session'
import { canPush, sendPush } from '../external/pushMessages'
import { plainText } from '../input/plainText'
import { logError } from '../log'
import { pushTokens } from '../people/pushTokens'
import type { NotificationRecord } from './notificationRecords'

export async function pushNotification({ _id, user, messageDetails: { title, subtitle, body, cta } }: NotificationRecord) {
  if (!canPush()) return
  // The title doesn't name the site, because the device already shows its name beside the message.
  const message = { title: subtitle || title || 'New notification', body: plainText(body), data: { id: _id, link: cta?.link ?? '' } }
  for (const device of pushTokens.list({ userId: user })) {
    // After a change of password, the device may belong to somebody who was logged in with the old password. An expired session doesn't
    // count: its user still wants to learn of messages.
    if (isRevoked(device.session ?? { userId: user, issued: Date.parse(device.updatedAt) })) {
      pushTokens.remove(device._id)
      continue
    }
    try {
      if (!(await sendPush(device.token, message))) pushTokens.remove(device._id)
    } catch (error) {
      logError('Sending a push notification', error)
    }
  }
}

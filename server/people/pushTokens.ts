import { createHash } from 'node:crypto'
import type { Session } from '../account/session'
import { SITE_NAME } from '../siteName'
import { Collection, type Stored } from '../store/collection'
import { timestamp } from '../store/timestamp'

/** A browser or phone that receives push notifications, for the person who used it last. */
interface PushTokenRecord extends Stored {
  token: string
  appName: string
  userId: string
  /** The session in which the device was registered. Earlier releases didn't store it. */
  session?: Session
  enabled: boolean
  createdAt: string
  updatedAt: string
}

export const pushTokens = new Collection<PushTokenRecord>('pushTokens', { userId: 'userId', session: 'session.id' })

export function syncPushToken(userId: string, token: string, session?: Session): PushTokenRecord {
  const _id = createHash('sha256').update(token).digest('hex').slice(0, 24)
  const updatedAt = timestamp()
  if (pushTokens.get(_id)) return pushTokens.update(_id, { userId, session, enabled: true, updatedAt })
  return pushTokens.insert({ _id, token, appName: SITE_NAME, userId, session, enabled: true, createdAt: updatedAt, updatedAt })
}

import {
  type NotificationChannel,
  NotificationChannelType,
  type NotificationLevel,
  type NotificationSettingInput,
  type NotificationSettings,
  type NotificationStream,
  NotificationType,
} from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

/** How many notifications of one category a user wants on one channel, in general or about one record. */
interface LevelRecord extends Stored {
  user: string
  category: NotificationType
  channel: NotificationChannelType
  level: NotificationLevel
  /** The record that the level is for. Without it, the level is for the whole channel. */
  stream?: Pick<NotificationStream, '_id' | 'collection'>
  expiry?: string | null
}

const levels = new Collection<LevelRecord>('notificationLevels', { user: 'user' })

const idOf = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(':')

const isActive = (record: LevelRecord | undefined) => record !== undefined && (!record.expiry || record.expiry > new Date().toISOString())

/** The level that is set for the record, or else for the channel. Everything is on by default. */
export function levelFor(user: string, category: string, target: string | null | undefined, channel: NotificationChannelType) {
  const set = [target, null].map((record) => levels.get(idOf(user, category, channel, record)))
  return set.find(isActive)?.level ?? 'ON'
}

/** The higher of the in-app and push levels for the record. */
export function highestLevel(user: string, category: string, target?: string | null): NotificationLevel {
  const own = (['PUBSUB', 'PUSH'] as const).map((channel) => levelFor(user, category, target, channel))
  return (['ON', 'MENTION'] as const).find((level) => own.includes(level)) ?? 'OFF'
}

/** The level of a conversation: the one set for push notifications, or else the general level for messages. */
export const threadLevel = (user: string, threadId: string) =>
  [levels.get(idOf(user, 'newMessage', 'PUSH', threadId))].find(isActive)?.level ?? highestLevel(user, 'newMessage')

/** Accepts an ISO date or a Unix time in seconds. */
function parseExpiry(expiry: string | null | undefined): string | null {
  if (!expiry) return null
  const time = new Date(/^\d+$/.test(expiry) ? Number(expiry) * 1000 : expiry)
  return Number.isNaN(time.getTime()) ? null : time.toISOString()
}

export function setLevel(user: string, { category, channel, level, _id, collection, set, expiry }: NotificationSettingInput) {
  const id = idOf(user, category, channel, _id)
  levels.remove(id)
  // `set: false` removes the level for a single record. For a whole channel, the new level is stored even then.
  if (!set && (_id || !level)) return
  const stream = _id ? { _id, collection } : undefined
  levels.insert({ _id: id, user, category, channel, level: level ?? 'ON', stream, expiry: parseExpiry(expiry) })
}

/** The levels of all categories on all channels, as the settings page shows them. */
export function settingsOf(user: string): NotificationSettings[] {
  const own = levels.list({ user }).filter(isActive)
  return Object.values(NotificationType).map((type) => ({
    type,
    channels: Object.values(NotificationChannelType).map((channel): NotificationChannel => {
      const channelLevels = own.filter((record) => record.category === type && record.channel === channel)
      return {
        type: channel,
        level: channelLevels.find((record) => !record.stream)?.level ?? 'ON',
        streams: channelLevels.flatMap(({ stream, level, expiry }) => (stream ? [{ ...stream, level, expiry }] : [])),
      }
    }),
  }))
}

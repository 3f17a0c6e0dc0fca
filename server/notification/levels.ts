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

/** How loud one person wants one category on one channel: in general, or about one record. */
interface LevelRecord extends Stored {
  user: string
  category: NotificationType
  channel: NotificationChannelType
  level: NotificationLevel
  /** The record that is meant, with its collection. Without it the channel as a whole. */
  stream?: Pick<NotificationStream, '_id' | 'collection'>
  expiry?: string | null
}

const levels = new Collection<LevelRecord>('notificationLevels', { user: 'user' })

const idOf = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(':')

const isInForce = (record: LevelRecord | undefined) => record !== undefined && (!record.expiry || record.expiry > new Date().toISOString())

/** What a person set for a record, else for the channel; everything is on until somebody changes it. */
export function levelFor(user: string, category: string, target: string | null | undefined, channel: NotificationChannelType) {
  const set = [target, null].map((record) => levels.get(idOf(user, category, channel, record)))
  return set.find(isInForce)?.level ?? 'ON'
}

/** Whether a person hears of a record at all: as loud as on the louder of the channels. */
export function loudestLevel(user: string, category: string, target?: string | null): NotificationLevel {
  const own = (['PUBSUB', 'PUSH'] as const).map((channel) => levelFor(user, category, target, channel))
  return (['ON', 'MENTION'] as const).find((level) => own.includes(level)) ?? 'OFF'
}

/** How loud somebody wants a conversation: as he set it for his phone, else as he hears of messages at all. */
export const threadLevel = (user: string, threadId: string) =>
  [levels.get(idOf(user, 'newMessage', 'PUSH', threadId))].find(isInForce)?.level ?? loudestLevel(user, 'newMessage')

/** A time comes as an ISO text, or as seconds since 1970. */
function readExpiry(expiry: string | null | undefined): string | null {
  if (!expiry) return null
  const time = new Date(/^\d+$/.test(expiry) ? Number(expiry) * 1000 : expiry)
  return Number.isNaN(time.getTime()) ? null : time.toISOString()
}

export function setLevel(user: string, { category, channel, level, _id, collection, set, expiry }: NotificationSettingInput) {
  const id = idOf(user, category, channel, _id)
  levels.remove(id)
  // A channel follows nothing: it gets the level that is named.
  if (!set && (_id || !level)) return
  const stream = _id ? { _id, collection } : undefined
  levels.insert({ _id: id, user, category, channel, level: level ?? 'ON', stream, expiry: readExpiry(expiry) })
}

/** The whole tree: every category with every channel, so that each has its box to tick. */
export function settingsOf(user: string): NotificationSettings[] {
  const own = levels.list({ user }).filter(isInForce)
  return Object.values(NotificationType).map((type) => ({
    type,
    channels: Object.values(NotificationChannelType).map((channel): NotificationChannel => {
      const here = own.filter((record) => record.category === type && record.channel === channel)
      return {
        type: channel,
        level: here.find((record) => !record.stream)?.level ?? 'ON',
        streams: here.flatMap(({ stream, level, expiry }) => (stream ? [{ ...stream, level, expiry }] : [])),
      }
    }),
  }))
}

import { NotificationChannelType, NotificationLevel, type NotificationSettingInput } from 'qv-core/graphql/generated/schemaTypes'

const DAY = 86_400

/** The end of a snooze, in seconds since 1970. */
export const snoozeExpiry = (days: number, now = Date.now()) => String(Math.floor(now / 1000) + days * DAY)

type HeardRecord = Pick<NotificationSettingInput, 'category' | '_id' | 'collection'>

const onEveryChannel = (record: HeardRecord, level: NotificationLevel, expiry: string | null = null): NotificationSettingInput[] =>
  [NotificationChannelType.Pubsub, NotificationChannelType.Push].map((channel) => ({ ...record, channel, level, expiry, set: true }))

/** What is sent so that nothing more is heard of a record, until `expiry` or for good. */
export const silence = (record: HeardRecord, expiry?: string) => onEveryChannel(record, NotificationLevel.Off, expiry)

/** And so that it is heard again, also where everything of its kind is off. */
export const unsilence = (record: HeardRecord) => onEveryChannel(record, NotificationLevel.On)

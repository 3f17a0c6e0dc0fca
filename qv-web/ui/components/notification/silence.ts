import type { CurrentUser } from 'qv-core/client/currentUser'
import { NotificationChannelType, NotificationLevel, type NotificationSettingInput } from 'qv-core/graphql/generated/schemaTypes'
import { isSilenced } from 'qv-core/utilities/notificationLevel'

const DAY = 86_400

/** The end of a snooze, in seconds since 1970. */
export const snoozeExpiry = (days: number, now = Date.now()) => String(Math.floor(now / 1000) + days * DAY)

const CHANNELS = [NotificationChannelType.Pubsub, NotificationChannelType.Push]

type HeardRecord = Pick<NotificationSettingInput, 'category' | '_id' | 'collection'>

const onEveryChannel = (record: HeardRecord, level: NotificationLevel, expiry: string | null = null): NotificationSettingInput[] =>
  CHANNELS.map((channel) => ({ ...record, channel, level, expiry, set: true }))

/** What is sent so that nothing more is heard of a record, until `expiry` or for good. */
export const silence = (record: HeardRecord, expiry?: string) => onEveryChannel(record, NotificationLevel.Off, expiry)

/** And so that it is heard again: as its kind is, whose switches go on ruling it, or on every channel where the whole kind is off. */
export const unsilence = (record: HeardRecord, settings: CurrentUser['notificationSettings']) =>
  isSilenced(settings, record.category)
    ? onEveryChannel(record, NotificationLevel.On)
    : CHANNELS.map((channel): NotificationSettingInput => ({ ...record, channel }))

import type { CurrentUser } from 'qv-core/client/currentUser'
import { NotificationChannelType, NotificationLevel, type NotificationSettingInput } from 'qv-core/graphql/generated/schemaTypes'
import { isSilenced } from 'qv-core/utilities/notificationLevel'

const DAY = 86_400

/** The end of a snooze as a Unix timestamp in seconds. */
export const snoozeExpiry = (days: number, now = Date.now()) => String(Math.floor(now / 1000) + days * DAY)

const CHANNELS = [NotificationChannelType.Pubsub, NotificationChannelType.Push]

type NotificationSubject = Pick<NotificationSettingInput, 'category' | '_id' | 'collection'>

const onEveryChannel = (record: NotificationSubject, level: NotificationLevel, expiry: string | null = null): NotificationSettingInput[] =>
  CHANNELS.map((channel) => ({ ...record, channel, level, expiry, set: true }))

/** Settings that mute a record on all channels, until `expiry` or permanently. */
export const getMuteSettings = (record: NotificationSubject, expiry?: string) => onEveryChannel(record, NotificationLevel.Off, expiry)

/**
 * Settings that unmute a record. The record follows its category's settings again. If the whole category is off, the record is switched on
 * for all channels.
 */
export const getUnmuteSettings = (record: NotificationSubject, settings: CurrentUser['notificationSettings']) =>
  isSilenced(settings, record.category)
    ? onEveryChannel(record, NotificationLevel.On)
    : CHANNELS.map((channel): NotificationSettingInput => ({ ...record, channel }))

import {
  NotificationChannelType,
  NotificationLevel,
  type NotificationSettingInput,
  type NotificationType,
} from 'qv-core/graphql/generated/schemaTypes'
import type { UserNotificationSettingsFragment } from 'qv-core/graphql/notification/generated/fragments'
import { NOTIFICATION_ACTIONS, NOTIFICATION_ACTIONS_BY_TARGET } from 'qv-core/rules/notifications'
import { titleCase } from 'qv-core/utilities/text'
import { getMuteSettings, getUnmuteSettings, snoozeExpiry } from '../../components/notification/muteSettings'

type Settings = UserNotificationSettingsFragment['notificationSettings']
type StoredStream = NonNullable<NonNullable<NonNullable<NonNullable<Settings>[number]['channels']>[number]['streams']>[number]>

/** A record that causes notifications, with their category. */
export type NotificationStream = Pick<StoredStream, '_id' | 'level' | 'collection'> & { category: NotificationType }

const LABELS: Partial<Record<string, string>> = { USER: 'People', GROUP: 'Groups', CONTENT_CARD: 'Posts', MESSAGE_THREAD: 'Conversations' }

/** The notification categories, grouped by their target. */
export const NOTIFICATION_GROUPS = Object.entries(NOTIFICATION_ACTIONS_BY_TARGET).map(([target, actions], index) => ({
  id: `key-${index}`,
  label: LABELS[target] ?? titleCase(target),
  categories: actions.map((action) => NOTIFICATION_ACTIONS[action]) as NotificationType[],
}))

/** Whether any of these categories is on for each channel, and which records have their own settings. */
export function summarizeNotificationChannels(settings: Settings, categories: readonly NotificationType[]) {
  const relevant = (settings ?? []).filter(({ type }) => type && categories.includes(type))
  const isOn = (channel: NotificationChannelType) =>
    relevant.some(({ channels }) => channels?.some(({ type, level }) => type === channel && level === NotificationLevel.On))

  const streams = relevant.flatMap(({ type, channels }) => {
    const streamsById = new Map<string, StoredStream>()
    for (const stream of channels?.flatMap((channel) => channel.streams ?? []) ?? [])
      if (!streamsById.has(stream._id)) streamsById.set(stream._id, stream)
    return [...streamsById.values()].map(({ _id, level, collection }): NotificationStream => ({ _id, level, collection, category: type! }))
  })
  return { push: isOn(NotificationChannelType.Push), pubsub: isOn(NotificationChannelType.Pubsub), streams }
}

const BOTH = [NotificationChannelType.Pubsub, NotificationChannelType.Push]

/** The mutation's input for each change. */
export const settingsFor = {
  channel: (channel: NotificationChannelType, categories: readonly NotificationType[], isOn: boolean): NotificationSettingInput[] =>
    categories.map((category) => ({ level: isOn ? NotificationLevel.On : NotificationLevel.Off, channel, category, set: true })),
  allChannels: (categories: readonly NotificationType[], isOn: boolean) =>
    BOTH.flatMap((channel) => settingsFor.channel(channel, categories, isOn)),
  snooze: ({ _id, collection, category }: NotificationStream) => getMuteSettings({ _id, collection, category }, snoozeExpiry(1)),
  unsnooze: ({ _id, collection, category }: NotificationStream, settings: Settings) =>
    getUnmuteSettings({ _id, collection, category }, settings),
  remove: ({ _id, category }: NotificationStream): NotificationSettingInput[] => BOTH.map((channel) => ({ category, _id, channel })),
}

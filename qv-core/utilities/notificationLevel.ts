import type { UserNotificationSettingsFragment } from 'qv-core/graphql/notification/generated/fragments'
import {
  NOTIFICATION_ACTIONS,
  NOTIFICATION_ACTIONS_BY_TARGET,
  NOTIFICATION_CHANNELS,
  NOTIFICATION_LEVELS,
  type NotificationTargetType,
} from '../rules/notifications'

type Settings = UserNotificationSettingsFragment['notificationSettings']

/** How loud somebody wants to hear of an action on a channel: for one target, else at all. */
export function getNotificationLevel(
  settings: Settings,
  action: string | null | undefined,
  channel: string | null | undefined,
  targetId?: string | null,
) {
  if (!action || !channel) return null
  const found = settings?.find(({ type }) => type === action)?.channels?.find(({ type }) => type === channel)
  const now = new Date().toISOString()
  const stream = targetId ? found?.streams?.find(({ _id, expiry }) => _id === targetId && (!expiry || expiry > now)) : undefined
  return stream?.level ?? found?.level ?? null
}

/** Whether somebody hears nothing of it on any channel. */
export const isSilenced = (settings: Settings, action: string | null | undefined, targetId?: string | null) =>
  Object.values(NOTIFICATION_CHANNELS).every(
    (channel) => getNotificationLevel(settings, action, channel, targetId) === NOTIFICATION_LEVELS.OFF,
  )

/** What an action is about, for those that are always about the same. */
export function getTargetTypeForAction(action: string): NotificationTargetType | undefined {
  const entries = Object.entries(NOTIFICATION_ACTIONS_BY_TARGET)
  return entries.find(([, keys]) => keys.some((key) => NOTIFICATION_ACTIONS[key] === action))?.[0] as NotificationTargetType | undefined
}

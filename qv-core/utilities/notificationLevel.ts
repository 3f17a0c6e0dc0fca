import type { UserNotificationSettingsFragment } from 'qv-core/graphql/notification/generated/fragments'
import {
  NOTIFICATION_ACTIONS,
  NOTIFICATION_ACTIONS_BY_TARGET,
  NOTIFICATION_CHANNELS,
  NOTIFICATION_LEVELS,
  type NotificationTargetType,
} from '../rules/notifications'

type Settings = UserNotificationSettingsFragment['notificationSettings']

/** The user's notification level for an action on a channel. A setting for the target takes precedence over the general one. */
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

/** Whether the user has turned the action off on all channels. */
export const isSilenced = (settings: Settings, action: string | null | undefined, targetId?: string | null) =>
  Object.values(NOTIFICATION_CHANNELS).every(
    (channel) => getNotificationLevel(settings, action, channel, targetId) === NOTIFICATION_LEVELS.OFF,
  )

/** The type of target of an action, for actions that only have one. */
export function getTargetTypeForAction(action: string): NotificationTargetType | undefined {
  const entries = Object.entries(NOTIFICATION_ACTIONS_BY_TARGET)
  return entries.find(([, keys]) => keys.some((key) => NOTIFICATION_ACTIONS[key] === action))?.[0] as NotificationTargetType | undefined
}

import { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { compact } from 'qv-core/utilities/objects'
import { getOtherPeople } from '../threadAppearance'

export const isSnoozed = ({ currentUserNotificationLevel }: Pick<MessageThreadFragment, 'currentUserNotificationLevel'>) =>
  currentUserNotificationLevel === NotificationLevel.Off

/** The actions for a conversation, in the order of its menu. */
export function getThreadActions(thread: MessageThreadFragment, viewerId: string | undefined) {
  const hasSeveralPeople = getOtherPeople(thread, viewerId).length > 1
  const { group, displayName } = thread
  return compact([
    hasSeveralPeople && displayName && !group && 'edit',
    isSnoozed(thread) ? 'unsnooze' : 'snooze',
    'quickLink',
    thread.isOpenToJoin && 'invite',
    hasSeveralPeople && 'leave',
    !group && 'delete',
  ] as const)
}
export type ThreadAction = ReturnType<typeof getThreadActions>[number]

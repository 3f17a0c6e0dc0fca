import { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { compact } from 'qv-core/utilities/objects'
import { isChild } from '../../account/userKinds'
import { isThreadOpenToJoin } from '../isThreadOpenToJoin'
import { getOtherPeople } from '../threadLook'

export const isSnoozed = ({ currentUserNotificationLevel }: Pick<MessageThreadFragment, 'currentUserNotificationLevel'>) =>
  currentUserNotificationLevel === NotificationLevel.Off

/** What somebody can do with a whole conversation, in the order of the menu. */
export function getThreadActions(thread: MessageThreadFragment, viewerId: string | undefined, isQuickLink: boolean) {
  const hasSeveralPeople = getOtherPeople(thread, viewerId).length > 1
  const { group, displayName } = thread
  // A link would lead strangers to it, and is closed.
  const hasChild = thread.participants?.some((each) => isChild(each?.user))
  return compact([
    hasSeveralPeople && displayName && !group && 'edit',
    isSnoozed(thread) ? 'unsnooze' : 'snooze',
    isQuickLink ? 'removeQuickLink' : 'addQuickLink',
    isThreadOpenToJoin(thread) && !hasChild && 'invite',
    hasSeveralPeople && 'leave',
    !group && 'delete',
  ] as const)
}
export type ThreadAction = ReturnType<typeof getThreadActions>[number]

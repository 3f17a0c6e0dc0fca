import type { TFunction } from 'i18next'
import { type Group, isEventGroup } from '../group'

/** "Member" or "Members", and for an event "Attendee" or "Attendees". */
export function memberNoun(group: Pick<Group, 'subtype' | 'totalMembers'>, t: TFunction): string {
  const isOne = group.totalMembers === 1
  if (isEventGroup(group)) return isOne ? t('common:attendee', 'Attendee') : t('common:attendees', 'Attendees')
  return isOne ? t('common:global.nouns.member', 'Member') : t('common:global.nouns.members', 'Members')
}

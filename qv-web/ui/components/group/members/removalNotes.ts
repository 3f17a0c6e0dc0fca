import { type GroupDetails, isEventGroup, isPrivateGroup, isPublicGroup } from '../group'
import type { GroupText } from '../groupText'

type RemovedFrom = Pick<GroupDetails, 'subtype' | 'settings' | 'totalChildGroups'>

/** Whether the join code lets people in who would need approval without it. */
const hasPrivilegedCode = (group: RemovedFrom) =>
  Boolean(group.settings?.shortCode) &&
  !isEventGroup(group) &&
  !isPublicGroup(group) &&
  !(isPrivateGroup(group) && !group.settings?.approvalRequired)

/** What the removal of a member entails, for the admin to read before they confirm it. */
export function getRemovalNotes(group: RemovedFrom, text: GroupText, profileName: string): string {
  const notes = [
    group.totalChildGroups &&
      text(
        'removal_below',
        'They also lose their places in the groups and events below this one, even paid ones, and any administrator role there. The join codes that they know of closed groups there only let people ask to join from now on.',
      ),
    text('removal_return', [
      'With this account they can only come back if an administrator approves them. Invitations from them that are still open are cancelled.',
      'With this account they can only come back if a host approves them. Invitations from them that are still open are cancelled.',
    ]),
    hasPrivilegedCode(group) &&
      text(
        'removal_code',
        'From now on, the join code only lets people ask to join, because {{profileName}} knows it. To let others join straight away, change it under "Edit Group".',
        { profileName },
      ),
  ]
  return notes.filter(Boolean).join('\n\n')
}

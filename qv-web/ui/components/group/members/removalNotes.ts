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
    group.totalChildGroups && text('removal_below', 'They also lose their places in the groups and events below this one, even paid ones.'),
    text('removal_return', [
      'They can only come back if an administrator approves them.',
      'They can only come back if a host approves them.',
    ]),
    hasPrivilegedCode(group) &&
      text(
        'removal_code',
        'As {{profileName}} knows the join code, it will only let people ask to join. You can choose a new code under "Edit Group".',
        { profileName },
      ),
  ]
  return notes.filter(Boolean).join('\n\n')
}

import type { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupText } from '../groupText'

interface Standing {
  label: Parameters<GroupText>
  canAdd?: boolean
  canRemove?: boolean
}

const STANDINGS: Record<GroupMembershipRole, Standing> = {
  owner: { label: ['admin', ['Admin', 'Host']] },
  member: { label: ['member', ['Member', 'Attendee']], canRemove: true },
  invited: { label: ['invited', 'Invited'], canRemove: true },
  requested: { label: ['requested', 'Requested'], canAdd: true, canRemove: true },
  none: { label: ['not_a_member', ['Not a member', 'Not attending']], canAdd: true },
}

/** Who came without an invitation into a group that is closed by now, and has children. */
const WALKED_IN: Standing = { label: ['walked_in', 'Not let in yet'], canAdd: true, canRemove: true }

/** What somebody is to a group, and whether he can be let in or sent away. Among the requests a member waits to be let in after all. */
export function getStanding(role: GroupMembershipRole, text: GroupText, isRequest = false) {
  const { label, ...rights } = isRequest && role === 'member' ? WALKED_IN : STANDINGS[role]
  return { label: text(...label), ...rights }
}

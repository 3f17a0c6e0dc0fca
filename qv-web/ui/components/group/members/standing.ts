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

/** The label for a person's role in a group, and whether they can be added or removed. */
export function getStanding(role: GroupMembershipRole, text: GroupText) {
  const { label, ...permissions } = STANDINGS[role]
  return { label: text(...label), ...permissions }
}

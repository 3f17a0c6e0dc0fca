import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { Group } from '../group'

/** The rank of each status. A change to a lower rank is a loss. */
const RANKS = { needsApproval: 0, canJoin: 0, requested: 1, member: 2, admin: 3 }
export type MembershipStatus = keyof typeof RANKS

const ACTIONS_NEEDING_APPROVAL: readonly GroupAction[] = [GroupAction.RequestJoinGroup, GroupAction.RequestToPurchaseAccess]

export function getMembershipStatus({
  currentUserIsAdmin,
  currentUserIsMember,
  groupActionsAllowed,
}: Pick<Group, 'currentUserIsAdmin' | 'currentUserIsMember' | 'groupActionsAllowed'>): MembershipStatus {
  if (currentUserIsAdmin) return 'admin'
  if (currentUserIsMember) return 'member'
  if (groupActionsAllowed?.includes(GroupAction.CancelRequestJoinGroup)) return 'requested'
  return groupActionsAllowed?.some((action) => ACTIONS_NEEDING_APPROVAL.includes(action)) ? 'needsApproval' : 'canJoin'
}

/** What the user has lost through a change of their membership, if anything. */
export function getLostStatus(previous: MembershipStatus, current: MembershipStatus): 'adminRole' | 'membership' | 'request' | undefined {
  if (RANKS[current] >= RANKS[previous]) return undefined
  // If the user can join now, their request was approved, and they only have to buy a ticket.
  if (previous === 'requested') return current === 'canJoin' ? undefined : 'request'
  return current === 'member' ? 'adminRole' : 'membership'
}

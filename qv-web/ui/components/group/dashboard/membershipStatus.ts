import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { Group } from '../group'

const RANKS = { outside: 0, welcome: 0, requested: 1, member: 2, admin: 3 }
export type MembershipStatus = keyof typeof RANKS

const ASKING: readonly GroupAction[] = [GroupAction.RequestJoinGroup, GroupAction.RequestToPurchaseAccess]

export function getMembershipStatus({
  currentUserIsAdmin,
  currentUserIsMember,
  groupActionsAllowed,
}: Pick<Group, 'currentUserIsAdmin' | 'currentUserIsMember' | 'groupActionsAllowed'>): MembershipStatus {
  if (currentUserIsAdmin) return 'admin'
  if (currentUserIsMember) return 'member'
  if (groupActionsAllowed?.includes(GroupAction.CancelRequestJoinGroup)) return 'requested'
  return groupActionsAllowed?.some((action) => ASKING.includes(action)) ? 'outside' : 'welcome'
}

/** What the user has lost when their membership has changed. */
export function getLostStatus(before: MembershipStatus, now: MembershipStatus): 'office' | 'membership' | 'request' | undefined {
  if (RANKS[now] >= RANKS[before]) return undefined
  // An approved user may still have to buy a ticket.
  if (before === 'requested') return now === 'welcome' ? undefined : 'request'
  return now === 'member' ? 'office' : 'membership'
}

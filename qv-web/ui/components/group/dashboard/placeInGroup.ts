import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { Group } from '../group'

const RANKS = { outside: 0, requested: 1, member: 2, admin: 3 }
export type PlaceInGroup = keyof typeof RANKS

export function getPlace({
  currentUserIsAdmin,
  currentUserIsMember,
  groupActionsAllowed,
}: Pick<Group, 'currentUserIsAdmin' | 'currentUserIsMember' | 'groupActionsAllowed'>): PlaceInGroup {
  if (currentUserIsAdmin) return 'admin'
  if (currentUserIsMember) return 'member'
  return groupActionsAllowed?.includes(GroupAction.CancelRequestJoinGroup) ? 'requested' : 'outside'
}

/** What somebody has lost when his place has changed. */
export function getLoss(before: PlaceInGroup, now: PlaceInGroup): 'office' | 'membership' | 'request' | undefined {
  if (RANKS[now] >= RANKS[before]) return undefined
  if (before === 'requested') return 'request'
  return now === 'member' ? 'office' : 'membership'
}

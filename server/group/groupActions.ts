import type { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { saleStatusOf } from '../commerce/saleStatus'
import {
  groupsAbove,
  isGroupAdmin,
  isGroupMember,
  isHero,
  isOpenedByCode,
  isRemovedFrom,
  needsApproval,
  type OpenedGroup,
  standingIn,
  type Viewer,
} from '../permissions'
import { memberships, pairId, type Standing } from '../store/records'
import { isMemberOrAdmin } from './standing'

/** The ways on which nobody comes in before he has bought something, or before it is sold. */
const PAID: readonly GroupAction[] = ['purchaseAccess', 'purchaseParentAccess', 'expressInterest']
export const requiresPurchase = (way: GroupAction) => PAID.includes(way)

/** Whether somebody has asked to come in. Who has got the code since need not wait any longer. */
export const isAwaitingApproval = (standing: Standing | undefined, group: OpenedGroup) => standing === 'requested' && !isOpenedByCode(group)

/** The one way in for somebody who is not a member yet; for a visitor, the one that his new account would have. */
export function joinAction(viewer: Viewer, group: OpenedGroup): GroupAction {
  const { canPayNow, isPaidFor } = saleStatusOf(viewer, group)
  const invitedAs =
    (viewer && memberships.get(pairId(group._id, viewer._id))?.invitedAs) ??
    (standingIn(viewer, group) === 'invited' ? 'member' : undefined)
  // Whoever means to come to an event says so while its tickets can't be bought.
  const buying = canPayNow || group.subtype !== 'event' ? 'purchaseAccess' : 'expressInterest'
  const isWaitingAbove = groupsAbove(group).some((above) => {
    const { isSelling, hasPurchase } = saleStatusOf(viewer, above)
    return isSelling && !hasPurchase && !isGroupMember(viewer, above)
  })
  if (isGroupAdmin(viewer, group)) return 'joinGroup'
  if (isWaitingAbove) return 'purchaseParentAccess'
  // Who is to look after a group needs no ticket.
  if (invitedAs) return isPaidFor || invitedAs === 'admin' ? 'acceptInviteGroup' : buying
  if (needsApproval(group) || isRemovedFrom(viewer, group)) return isPaidFor ? 'requestJoinGroup' : 'requestToPurchaseAccess'
  return isPaidFor ? 'joinGroup' : buying
}

/** Everything that the viewer may do with a group now; it decides the group's buttons. */
export function groupActions(viewer: Viewer, group: OpenedGroup): GroupAction[] {
  const isEvent = group.subtype === 'event'
  if (!viewer) {
    if (!isEvent) return []
    const mayBuy = joinAction(undefined, group) === 'purchaseAccess'
    return ['loggedOutRSVP', 'loggedOutExpressInterest', ...(mayBuy ? (['loggedOutPurchaseAccess'] as const) : [])]
  }

  const standing = standingIn(viewer, group)
  // Their guardian brings them.
  if (isHero(viewer) && !isMemberOrAdmin(standing)) return []
  const { hasProducts, hasPurchase, isEnding } = saleStatusOf(viewer, group)
  const actions: GroupAction[] = []
  if (hasProducts && isGroupAdmin(viewer, group)) actions.push('editProducts')
  // Who has left finds the way in first: it is paid for.
  if (hasPurchase && isMemberOrAdmin(standing)) actions.push(isEnding ? 'reactivateSubscription' : 'viewPurchasedProducts')
  if (isMemberOrAdmin(standing)) actions.push('leaveGroup')
  else if (isAwaitingApproval(standing, group)) actions.push('cancelRequestJoinGroup')
  else {
    const way = joinAction(viewer, group)
    // Who has answered an event has no invitation left to accept: he changes his answer.
    const hasAnswered = standing === 'interested' || standing === 'notGoing'
    actions.push(hasAnswered && way === 'acceptInviteGroup' ? 'joinGroup' : way)
  }
  // An answer takes the place of the membership, and a host stays a host.
  if (isEvent && standing !== 'admin') actions.push('expressInterest', 'respondNotGoing')
  return [...new Set(actions)]
}

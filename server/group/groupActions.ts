import type { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { saleStatusOf } from '../commerce/saleStatus'
import {
  groupsAbove,
  invitedRole,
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
import type { Standing } from '../store/records'
import { isMemberOrAdmin } from './standing'

/** The results of `joinAction` that require a purchase, either now or once tickets are on sale. */
const PAID: readonly GroupAction[] = ['purchaseAccess', 'purchaseParentAccess', 'expressInterest']
export const requiresPurchase = (action: GroupAction) => PAID.includes(action)

/** Whether the person still has to wait for approval. With the group's invite code they don't. */
export const isAwaitingApproval = (standing: Standing | undefined, group: OpenedGroup) => standing === 'requested' && !isOpenedByCode(group)

/** How the viewer can join the group. For a visitor, how they could join after signing up. */
export function joinAction(viewer: Viewer, group: OpenedGroup): GroupAction {
  const { canPayNow, isPaidFor } = saleStatusOf(viewer, group)
  const invitedAs = invitedRole(viewer, group)
  // Until tickets are on sale, people can say that they are interested.
  const purchaseAction = canPayNow || group.subtype !== 'event' ? 'purchaseAccess' : 'expressInterest'
  const needsParentMembership = groupsAbove(group).some((above) => {
    const { isSelling, hasPurchase } = saleStatusOf(viewer, above)
    return isSelling && !hasPurchase && !isGroupMember(viewer, above)
  })
  if (isGroupAdmin(viewer, group)) return 'joinGroup'
  if (needsParentMembership) return 'purchaseParentAccess'
  // People who are invited as admins need no ticket.
  if (invitedAs) return isPaidFor || invitedAs === 'admin' ? 'acceptInviteGroup' : purchaseAction
  if (needsApproval(group) || isRemovedFrom(viewer, group)) return isPaidFor ? 'requestJoinGroup' : 'requestToPurchaseAccess'
  return isPaidFor ? 'joinGroup' : purchaseAction
}

/** Everything that the viewer can do with the group now. The client shows a button for each action. */
export function groupActions(viewer: Viewer, group: OpenedGroup): GroupAction[] {
  const isEvent = group.subtype === 'event'
  if (!viewer) {
    if (!isEvent) return []
    const mayBuy = joinAction(undefined, group) === 'purchaseAccess'
    return ['loggedOutRSVP', 'loggedOutExpressInterest', ...(mayBuy ? (['loggedOutPurchaseAccess'] as const) : [])]
  }

  const standing = standingIn(viewer, group)
  // Only a guardian can add a hero to a group.
  if (isHero(viewer) && !isMemberOrAdmin(standing)) return []
  const { hasProducts, hasPurchase, isEnding } = saleStatusOf(viewer, group)
  const actions: GroupAction[] = []
  if (hasProducts && isGroupAdmin(viewer, group)) actions.push('editProducts')
  // People who have paid and then left get the join button instead: they can return without paying again.
  if (hasPurchase && isMemberOrAdmin(standing)) actions.push(isEnding ? 'reactivateSubscription' : 'viewPurchasedProducts')
  if (isMemberOrAdmin(standing)) actions.push('leaveGroup')
  else if (isAwaitingApproval(standing, group)) actions.push('cancelRequestJoinGroup')
  else {
    const action = joinAction(viewer, group)
    // Invited people who have responded to the event see the join button instead of the invitation.
    const hasAnswered = standing === 'interested' || standing === 'notGoing'
    actions.push(hasAnswered && action === 'acceptInviteGroup' ? 'joinGroup' : action)
  }
  // Both responses end the membership, so admins can't give them.
  if (isEvent && standing !== 'admin' && !isRemovedFrom(viewer, group)) actions.push('expressInterest', 'respondNotGoing')
  return [...new Set(actions)]
}

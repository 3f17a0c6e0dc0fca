import type { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { saleStatusOf } from '../commerce/saleStatus'
import { admission, isGroupAdmin, isHero, isRemovedFrom, joinAction, type OpenedGroup, standingIn, type Viewer } from '../permissions'
import { isMemberOrAdmin } from './standing'

/** Whether the person has asked to join and still has to wait. With a valid invite code they don't. */
export const isAwaitingApproval = (viewer: Viewer, group: OpenedGroup) =>
  standingIn(viewer, group) === 'requested' && (group.openedBy !== 'code' || admission(viewer, group) === 'request')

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
  else if (isAwaitingApproval(viewer, group)) actions.push('cancelRequestJoinGroup')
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

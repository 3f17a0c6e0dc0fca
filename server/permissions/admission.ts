import type { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { saleStatusOf } from '../commerce/saleStatus'
import { isHero, memberships, pairId, users } from '../store/records'
import { groupsAbove, invitedRole, isApprovedMember, isGroupAdmin, isGroupMember, needsApproval, type OpenedGroup } from './groups'
import { isCodeCompromised, isRemovedFrom } from './removal'
import type { Viewer } from './viewer'

/**
 * Whether the person can join the group or only ask to join, whichever way they come. People who join without an admin's approval, invitation
 * or code are "unapproved": in a closed group, they and its children can't see each other. A payment may be needed as well, see `joinAction`.
 */
export function admission(person: Viewer, group: OpenedGroup): 'approved' | 'unapproved' | 'request' {
  // Unapproved members of an event stay unapproved when they decline and then join again.
  if (memberships.get(pairId(group._id, person?._id ?? ''))?.walkedIn) return 'unapproved'
  if (invitedRole(person, group) || isApprovedMember(person, group)) return 'approved'
  const isOpen = !needsApproval(group) || group.openedBy === 'ticket'
  const hasValidCode = group.openedBy === 'code' && group.subtype !== 'event' && !isCodeCompromised(group)
  if (!(isOpen || hasValidCode) || isRemovedFrom(person, group)) return 'request'
  // Children are approved together with their guardian.
  return !isOpen || (isHero(person) && admission(users.get(person?.guardian), group) === 'approved') ? 'approved' : 'unapproved'
}

/** What the viewer can do to join the group, which may include a payment. For a visitor, what they could do after signing up. */
export function joinAction(viewer: Viewer, group: OpenedGroup): GroupAction {
  const { canPayNow, isPaidFor, hasPurchase } = saleStatusOf(viewer, group)
  const invitedAs = invitedRole(viewer, group)
  const needsParentMembership = groupsAbove(group).some((above) => {
    const status = saleStatusOf(viewer, above)
    return status.isSelling && !status.hasPurchase && !isGroupMember(viewer, above)
  })
  if (isGroupAdmin(viewer, group)) return 'joinGroup'
  // A ticket is enough. Its owner may have got it from a member, or have left the parent group since.
  if (needsParentMembership && !hasPurchase) return 'purchaseParentAccess'
  if (admission(viewer, group) === 'request') return isPaidFor ? 'requestJoinGroup' : 'requestToPurchaseAccess'
  // People who are invited as admins need no ticket. Until tickets are on sale, people can say that they are interested.
  if (!isPaidFor && invitedAs !== 'admin') return canPayNow || group.subtype !== 'event' ? 'purchaseAccess' : 'expressInterest'
  return invitedAs ? 'acceptInviteGroup' : 'joinGroup'
}

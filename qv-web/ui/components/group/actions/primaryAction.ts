import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { type Group, isEventGroup, isHomeGroup } from '../group'
import type { GroupText } from '../groupText'

export interface PrimaryAction {
  label: string | null
  action: GroupAction | null
  /** The action is an answer to an event. It is shown as an RSVP button, which offers all possible answers. */
  useRsvpButton?: boolean
}

/** The actions that a group can offer, by priority. The first one that the server allows is offered. */
const OFFERS: readonly [action: GroupAction, ...text: Parameters<GroupText>][] = [
  [GroupAction.EditProducts, 'edit_tickets', ['Edit Subscriptions', 'Edit Tickets']],
  [GroupAction.ViewPurchasedProducts, 'view_tickets', ['Manage Subscription', 'View Ticket']],
  [GroupAction.RequestToPurchaseAccess, 'request_invite', 'Request Invite'],
  [GroupAction.ReactivateSubscription, 'member', 'Member'],
  [GroupAction.PurchaseAccess, 'tickets', ['Subscribe', 'Tickets']],
  [GroupAction.LoggedOutPurchaseAccess, 'tickets', 'Tickets'],
  [GroupAction.AcceptInviteGroup, 'accept_invite', 'Accept Invite'],
  [GroupAction.JoinGroup, 'join', 'Join'],
  [GroupAction.RequestJoinGroup, 'request_invite', 'Request Invite'],
  [GroupAction.CancelRequestJoinGroup, 'invite_pending', 'Invite Pending'],
  [GroupAction.LeaveGroup, 'leave_group', ['Leave group', 'Leave event']],
  [GroupAction.ExpressInterest, 'interested', 'Interested'],
]

const RSVP: readonly GroupAction[] = [GroupAction.JoinGroup, GroupAction.LeaveGroup, GroupAction.ExpressInterest]

export function getPrimaryAction(group: Pick<Group, '_id' | 'subtype' | 'groupActionsAllowed'>, text: GroupText): PrimaryAction {
  const offer = OFFERS.find(
    ([action]) => group.groupActionsAllowed?.includes(action) && !(action === GroupAction.LeaveGroup && isHomeGroup(group)),
  )
  if (!offer) return { label: null, action: null }
  const [action, ...label] = offer
  return { label: text(...label), action, useRsvpButton: isEventGroup(group) && RSVP.includes(action) }
}

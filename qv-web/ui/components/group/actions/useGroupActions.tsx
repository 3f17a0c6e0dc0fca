import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import {
  useAddUserToGroupMutation,
  useExpressInterestInGroupMutation,
  useRespondNotGoingToGroupEventMutation,
} from 'qv-core/graphql/user/generated/mutations'
import type { ReactNode } from 'react'
import { useModal } from '../../../dsc/overlay/useModal'
import { GroupPaymentsPanel, ManageMembership, ShoppingCartModal, TicketViewer } from '../../commerce/screens'
import { useAction } from '../../generic/useAction'
import { type Group, isEventGroup } from '../group'
import { useGroupText } from '../groupText'
import { MembershipPurchase } from './MembershipPurchase'
import { MEMBERSHIP_MODAL_TYPE, SHOP_MODAL, TICKET_MODAL } from './modalOptions'
import { getPrimaryAction } from './primaryAction'

/** Queries whose results depend on the user's membership. */
const MEMBERSHIP_QUERIES = ['GroupDashboard', 'GroupMembership', 'CurrentUserSimple']

interface GroupActionsOptions {
  group: Pick<Group, '_id' | 'subtype' | 'groupActionsAllowed' | 'currentUserIsMember' | 'products'>
  /** Refetched after each change. */
  refetchQueries?: string[] | 'active'
}

/** Functions to change memberships and RSVPs: the viewer's own and, for admins, those of other people. */
export function useGroupActions({ group, refetchQueries = MEMBERSHIP_QUERIES }: GroupActionsOptions) {
  const { newModal } = useModal()
  const text = useGroupText(group)
  const [addUserToGroup] = useAddUserToGroupMutation({ refetchQueries })
  const [expressInterest] = useExpressInterestInGroupMutation({ refetchQueries })
  const [respondNotGoing] = useRespondNotGoingToGroupEventMutation({ refetchQueries })
  const isEvent = isEventGroup(group)
  const groupId = group._id

  const [setMembership, membershipState] = useAction((userId: string, change: { admin?: boolean; remove?: boolean }) =>
    addUserToGroup({ variables: { groupId, userId, ...change } }),
  )
  const [showInterest, interestState] = useAction((userId: string) => expressInterest({ variables: { groupId, userId } }))
  const [decline, declineState] = useAction((userId: string) => respondNotGoing({ variables: { groupId, userId } }))
  const addUserAsMember = (userId: string) => setMembership(userId, {})
  const removeUser = (userId: string) => setMembership(userId, { remove: true })
  const [leave] = useAction(removeUser, {
    confirm: text('confirm_leave', ['Do you want to leave this group?', 'Do you want to leave this event?']),
    confirmLabel: text('leave_group', ['Leave group', 'Leave event']),
  })

  const showInShop = (screen: ReactNode) => () => newModal(screen, SHOP_MODAL)
  const showTickets = () => newModal(<TicketViewer groupId={groupId} />, TICKET_MODAL)
  const showMembership = () => newModal(<ManageMembership group={group} />, SHOP_MODAL, MEMBERSHIP_MODAL_TYPE)
  const showPurchase = isEvent ? showTickets : showMembership
  const showCart = showInShop(<ShoppingCartModal groupId={groupId} isModal />)

  const handlers: Partial<Record<GroupAction, (userId: string) => unknown>> = {
    [GroupAction.AcceptInviteGroup]: addUserAsMember,
    [GroupAction.JoinGroup]: (userId) => !group.currentUserIsMember && addUserAsMember(userId),
    [GroupAction.RequestJoinGroup]: addUserAsMember,
    [GroupAction.RequestToPurchaseAccess]: addUserAsMember,
    [GroupAction.CancelRequestJoinGroup]: removeUser,
    [GroupAction.LeaveGroup]: leave,
    [GroupAction.PurchaseAccess]: isEvent ? showCart : showInShop(<MembershipPurchase group={group} />),
    [GroupAction.LoggedOutPurchaseAccess]: showCart,
    [GroupAction.ReactivateSubscription]: showPurchase,
    [GroupAction.ViewPurchasedProducts]: showPurchase,
    [GroupAction.EditProducts]: () => newModal(<GroupPaymentsPanel groupId={groupId} />),
    [GroupAction.ExpressInterest]: showInterest,
    [GroupAction.RespondNotGoing]: decline,
  }

  return {
    primaryActionAvailable: getPrimaryAction(group, text),
    takeGroupActionForUser: (userId: string, action: GroupAction | null) => void (action && handlers[action]?.(userId)),
    addUserAsMember,
    addUserAsAdmin: (userId: string) => setMembership(userId, { admin: true }),
    demoteUserFromAdmin: (userId: string) => setMembership(userId, { admin: false }),
    removeUser,
    loading: membershipState.isRunning || interestState.isRunning || declineState.isRunning,
  }
}

import type { TFunction } from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import { EventRSVP, GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { getRsvpLabel } from '../../event/rsvp'
import type { PrimaryAction } from '../actions/primaryAction'
import { canInvite, type DashboardGroup, type Group, isDraftGroup, isEventGroup } from '../group'
import { groupText } from '../groupText'

interface MenuContext {
  group: Group
  /** Undefined until it has loaded. */
  dashboardGroup?: Pick<DashboardGroup, 'chatroom' | 'adminChatroom'>
  currentUser?: Pick<CurrentUser, 'isUserSuperAdmin'> | null
  primaryAction: PrimaryAction
}

export interface DashboardMenuActions {
  showShelf(): void
  edit(): void
  editPayments(): void
  editSignupForms(): void
  notifyMembers(): void
  search(): void
  inviteMembers(): void
  showAnalytics(): void
  share(): void
  deleteEvent(): void
  takePrimaryAction(): void
  decline(): void
  closeAllModals(): void
}

const { CancelRequestJoinGroup, EditProducts, JoinGroup, LeaveGroup, PurchaseAccess, ViewPurchasedProducts } = GroupAction

/** Actions that have their own buttons. */
const NOT_IN_MENU: readonly unknown[] = [CancelRequestJoinGroup, EditProducts]

const GROUP_ICONS: Partial<Record<GroupAction, string>> = { [ViewPurchasedProducts]: 'Currency', [PurchaseAccess]: 'Currency' }
const EVENT_ICONS: Partial<Record<GroupAction, string>> = {
  [JoinGroup]: 'Calendar',
  [LeaveGroup]: 'Checklist',
  [ViewPurchasedProducts]: 'Ticket',
  [PurchaseAccess]: 'Ticket',
}

export function getDashboardMenu(context: MenuContext, actions: DashboardMenuActions, t: TFunction): MenuItem[] {
  const { group, dashboardGroup, currentUser, primaryAction } = context
  const isEvent = isEventGroup(group)
  const isAdmin = group.currentUserIsAdmin
  const isInsider = isAdmin || group.currentUserIsMember
  const isPublished = !isDraftGroup(group)

  const text = (key: string, english: string) => t(`common:imports.qvWeb.ui.components.group.topRightMenu.${key}`, english)
  const byKind = (forGroup: [key: string, english: string], forEvent: [key: string, english: string]) =>
    text(...(isEvent ? forEvent : forGroup))
  const viewLibrary = () =>
    `${t('common:imports.qvWeb.ui.components.card.mediaCard.bodyItems.documentItem.view', 'View')} ${groupText(t, false)('subscriptions', 'Library')}`
  const chat = (_id: string | undefined) => ({ to: `/messages/${_id}`, onClick: actions.closeAllModals })
  /** Also closes the modal in which the group may be shown. */
  const closingAllModals: Pick<MenuItem, 'onClose'> = {
    onClose(_, closeMenu) {
      closeMenu()
      actions.closeAllModals()
    },
  }

  const entries: [isOffered: unknown, entry: MenuItem][] = [
    [
      isAdmin && group.shelf?.url,
      {
        id: 9,
        title: isEvent ? text('view_event_shelf', 'View Event Library') : viewLibrary(),
        iconKey: 'Shelf',
        onClick: actions.showShelf,
        ...closingAllModals,
      },
    ],
    [isAdmin, { id: 1, title: byKind(['edit_group', 'Edit Group'], ['edit_event', 'Edit Event']), iconKey: 'Edit', onClick: actions.edit }],
    [
      isAdmin,
      {
        id: 14,
        title: isEvent
          ? t('common:imports.qvWeb.ui.components.stripe.edit_tickets', 'Edit Tickets')
          : t('common:imports.qvWeb.ui.components.stripe.edit_subscription', 'Edit Subscriptions'),
        iconKey: isEvent ? 'Ticket' : 'Currency',
        onClick: actions.editPayments,
      },
    ],
    [isAdmin, { id: 15, title: text('edit_signup_forms', 'Edit Signup Forms'), iconKey: 'Edit', onClick: actions.editSignupForms }],
    [
      isAdmin && dashboardGroup?.adminChatroom,
      {
        id: 7,
        title: isEvent ? 'Admin Event Chat' : text('admin_group_chat', 'Admin Group Chat'),
        iconKey: 'Email',
        ...chat(dashboardGroup?.adminChatroom?._id),
      },
    ],
    [
      isAdmin && isEvent && group.parentGroup,
      { id: 12, title: 'Notify Members', iconKey: 'Announcement', onClick: actions.notifyMembers, onClose: () => undefined },
    ],
    [
      isInsider,
      {
        id: 5,
        title: byKind(['search_group', 'Search Group'], ['search_event', 'Search Event']),
        iconKey: 'Search',
        onClick: actions.search,
      },
    ],
    [
      isInsider && dashboardGroup?.chatroom,
      {
        id: 0,
        title: isEvent ? 'Event Chat' : text('group_chat', 'Group Chat'),
        iconKey: 'Airplane',
        ...chat(dashboardGroup?.chatroom?._id),
      },
    ],
    [
      isPublished && currentUser && canInvite(group),
      { id: 2, title: text('invite_members', 'Invite Members'), iconKey: 'Invite User', onClick: actions.inviteMembers },
    ],
    [
      isPublished && isAdmin,
      { id: 3, title: text('view_analytics', 'View Analytics'), iconKey: 'Analytics', onClick: actions.showAnalytics, ...closingAllModals },
    ],
    [
      isPublished,
      { id: 4, title: byKind(['share_group', 'Share Group'], ['share_event', 'Share Event']), iconKey: 'Share', onClick: actions.share },
    ],
    [
      currentUser?.isUserSuperAdmin && isEvent,
      { id: 42, title: text('delete_event', 'Delete Event'), iconKey: 'Delete', onClick: actions.deleteEvent },
    ],
    [
      currentUser && primaryAction.label && !NOT_IN_MENU.includes(primaryAction.action),
      {
        id: 6,
        title: primaryAction.label ?? '',
        iconKey: (isEvent ? EVENT_ICONS : GROUP_ICONS)[primaryAction.action!],
        onClick: actions.takePrimaryAction,
      },
    ],
    [
      // Ticket holders have a button for their ticket in place of the RSVP button, so they decline here.
      isEvent && primaryAction.action === ViewPurchasedProducts,
      { id: 43, title: getRsvpLabel(EventRSVP.NotGoing, t), iconKey: 'x', onClick: actions.decline },
    ],
  ]
  return entries.filter(([isOffered]) => isOffered).map(([, entry]) => entry)
}

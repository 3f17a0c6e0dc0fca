import type { TFunction } from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import type { GroupAction, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupMembershipQuery } from 'qv-core/graphql/user/generated/queries'
import { describe, expect, test } from 'vitest'
import { getParentStep } from './actions/groupDashboardHelpers'
import { getPrimaryAction } from './actions/primaryAction'
import { chooseDashfeed, type DashfeedType } from './dashboard/dashfeed'
import { getLostStatus, type MembershipStatus } from './dashboard/membershipStatus'
import { sortTableOfContents } from './dashboard/sortTableOfContents'
import { getUrlActions } from './dashboard/urlActions'
import type { DashboardGroup, Group } from './group'
import { groupText } from './groupText'
import { type DashboardMenuActions, getDashboardMenu } from './header/dashboardMenu'
import { getPlusMenu, type PlusMenuActions } from './header/plusMenu'
import { getUnfinishedList, mergeMembership } from './members/membershipPages'
import { getMemberTabs, type Membership } from './members/memberTabs'
import { getRoleSteps } from './members/roleSteps'

const t = ((_key: string, english: string | { defaultValue: string }) =>
  typeof english === 'string' ? english : english.defaultValue) as unknown as TFunction

// The group behind the home button of the local deployment.
const HOME = '686f6d6567726f7570000000'

const member = { currentUserIsMember: true }
const admin = { currentUserIsMember: true, currentUserIsAdmin: true, currentUserIsDirectAdmin: true }
const parentGroupAdmin = { currentUserIsAdmin: true }

const groupOf = (changes: object = {}, protectionLevel: ViewPermission = 'public') =>
  ({ _id: 'g', settings: { protectionLevel, shortCode: 'RIVER' }, ...changes }) as DashboardGroup

describe('the primary action', () => {
  const labelOf = (groupActionsAllowed: GroupAction[], changes: Partial<Group> = {}) =>
    getPrimaryAction(groupOf({ groupActionsAllowed, ...changes }), groupText(t, changes.subtype === 'event')).label

  test.each<[group: string, allowed: GroupAction[], label: string | null, changes?: Partial<Group>]>([
    ['a group', [], null],
    ['a group', ['leaveGroup', 'joinGroup'], 'Join'],
    ['a group', ['leaveGroup'], 'Leave group'],
    ['the home group', ['leaveGroup'], null, { _id: HOME }],
    ['a group', ['leaveGroup', 'editProducts'], 'Edit Subscriptions'],
    ['an event', ['leaveGroup', 'editProducts'], 'Edit Tickets', { subtype: 'event' }],
    ['a group', ['reactivateSubscription'], 'Member'],
    ['a group', ['purchaseParentAccess'], null],
  ])('of %s that allows %j is "%s"', (_group, allowed, label, changes) => expect(labelOf(allowed, changes)).toBe(label))
})

test.each<[ownAction: GroupAction, parentAction: GroupAction, step: string | undefined]>([
  ['purchaseParentAccess', 'purchaseAccess', 'buy'],
  ['purchaseParentAccess', 'requestToPurchaseAccess', 'request'],
  ['purchaseParentAccess', 'cancelRequestJoinGroup', 'withdraw'],
  ['joinGroup', 'purchaseAccess', undefined],
])('in a subgroup that allows %s, of a parent that allows %s, the next step is %s', (ownAction, parentAction, step) =>
  expect(getParentStep({ groupActionsAllowed: [ownAction] }, { groupActionsAllowed: [parentAction] })).toBe(step),
)

test.each<[before: MembershipStatus, now: MembershipStatus, loss: ReturnType<typeof getLostStatus>]>([
  ['admin', 'member', 'adminRole'],
  ['admin', 'needsApproval', 'membership'],
  ['member', 'needsApproval', 'membership'],
  ['member', 'canJoin', 'membership'],
  ['requested', 'needsApproval', 'request'],
  ['requested', 'canJoin', undefined],
  ['requested', 'member', undefined],
])('a user whose status changes from %s to %s has lost: %s', (before, now, loss) => expect(getLostStatus(before, now)).toBe(loss))

describe('chooseDashfeed', () => {
  const page = (name: string, ...cards: string[]) => ({ name, results: cards })
  const [filled, empty, members] = [page('public', 'card'), page('public'), page('members', 'card')]

  test.each([
    ['a visitor sees the public dashboard of a public group', {}, 'public', filled, filled],
    ['a visitor sees the members dashboard of a public group whose public one is empty', {}, 'public', empty, members],
    ['a visitor sees the public dashboard of a private group', {}, 'private', filled, filled],
    ['a visitor sees no dashboard of a private group whose public one is empty', {}, 'private', empty, null],
    ['a visitor sees no dashboard of a secret group', {}, 'secret', filled, undefined],
    ['a member sees the members dashboard', member, 'public', filled, members],
    ['an admin sees the members dashboard by default', admin, 'private', filled, members],
    ['an admin can switch to the public dashboard', admin, 'private', filled, filled, 'PUBLIC_DASHBOARD'],
    [
      "an admin of only the parent group can't switch to the public dashboard",
      parentGroupAdmin,
      'private',
      filled,
      members,
      'PUBLIC_DASHBOARD',
    ],
  ] as const)('%s', (_title, viewer, level, publicFeed, shownFeed, type?: DashfeedType) => {
    const group = groupOf({ ...viewer, publicDashboard: publicFeed, membersDashboard: members }, level)
    expect(chooseDashfeed(group, type ?? 'DASHBOARD').feed).toBe(shownFeed)
  })
})

test.each([
  [undefined, ['b', 'c', 'a', 'd']],
  [
    [
      { key: 'd', value: 1 },
      { key: 'c', value: 2 },
    ],
    ['d', 'c', 'b', 'a'],
  ],
])('the table of contents is sorted by the ranks %j', (rankOrder, order) => {
  const results = [{ url: 'a' }, { url: 'b', type: 'chapter' }, { url: 'c', type: 'chapter' }, { url: 'd' }]
  const group = { tableOfContents: { results }, settings: { tocSettings: { rankOrder } } } as unknown as DashboardGroup
  expect(sortTableOfContents(group).map(({ url }) => url)).toEqual(order)
})

const buyer = { groupActionsAllowed: ['viewPurchasedProducts'] }
test.each([
  ['showTickets=1&showSubscription=1', buyer, ['subscription']],
  ['showTickets=1&showSubscription=1&orderId=o', buyer, ['tickets']],
  ['showTickets=1', buyer, ['tickets']],
  ['showTickets=1&orderId=o', {}, []],
  ['success=1&refresh=1', admin, ['merchantAccount']],
  ['success=1&refresh=1', member, []],
  ['showNotifyPanel=1', admin, []],
  ['showNotifyPanel=1&showNonMemberModal=1', { ...admin, parentGroup: {} }, ['notifyPanel', 'noPermission']],
])('the URL parameters "%s" on the page of the group %j open %j', (query, changes, opened) =>
  expect(getUrlActions(new URLSearchParams(query), groupOf(changes))).toEqual(opened),
)

describe('group menus', () => {
  const person = { canCreate: [] as string[] } as unknown as CurrentUser
  const dashboardMenu = (group: Group, currentUser?: CurrentUser | null, action: GroupAction | null = null) =>
    getDashboardMenu(
      {
        group,
        currentUser,
        dashboardGroup: { chatroom: { _id: 'c' }, adminChatroom: null } as DashboardGroup,
        primaryAction: { action, label: action },
      },
      {} as DashboardMenuActions,
      t,
    ).map(({ id }) => id)

  test.each<[viewer: string, ids: (string | number)[], expected: number[]]>([
    ['a visitor', dashboardMenu(groupOf()), [4]],
    ['a member', dashboardMenu(groupOf(member), person, 'leaveGroup'), [5, 0, 2, 4, 6]],
    ['a user who has asked to join', dashboardMenu(groupOf({}, 'private'), person, 'cancelRequestJoinGroup'), [4]],
    ['an admin of a secret group', dashboardMenu(groupOf(admin, 'secret'), person, 'editProducts'), [1, 14, 15, 5, 0]],
    ['a super admin at an event', dashboardMenu(groupOf({ subtype: 'event' }), { ...person, isUserSuperAdmin: true }), [2, 4, 42]],
  ])('the dashboard menu for %s has only the permitted entries', (_who, ids, expected) => expect(ids).toEqual(expected))

  test.each([
    [{ ...admin, shelf: { url: 's' }, channelsBook: {} }, ['*'], [1, 3, 2, 4, 5, 6, 7, 8]],
    [{ ...admin, shelf: { url: 's' }, channelsBook: {} }, ['book'], [1, 3, 8]],
    [admin, ['chapter'], [3, 8]],
  ])('the plus menu of the group %j for a user who can create %j has the entries %j', (group, canCreate, ids) =>
    expect(getPlusMenu(groupOf(group), { ...person, canCreate }, {} as PlusMenuActions, t).map(({ id }) => id)).toEqual(ids),
  )
})

test.each([
  ['an admin, for another admin', { isViewerAdmin: true, isOwnRow: false, role: 'owner' }, ['demote', 'remove']],
  ['an admin, for themselves', { isViewerAdmin: true, isOwnRow: true, role: 'owner' }, []],
  ['an admin, for a member', { isViewerAdmin: true, isOwnRow: false, role: 'member' }, ['makeAdmin', 'remove']],
  ['an admin, for a person who has asked to join', { isViewerAdmin: true, isOwnRow: false, role: 'requested' }, []],
  ['a member, for themselves', { isViewerAdmin: false, isOwnRow: true, role: 'member' }, ['leave']],
  ['a member of the home group, for themselves', { isViewerAdmin: false, isOwnRow: true, role: 'member', isHomeGroup: true }, []],
  ['a member, for another member', { isViewerAdmin: false, isOwnRow: false, role: 'member' }, []],
] as const)('the role changes offered to %s (%j) are %j', (_case, row, steps) =>
  expect(getRoleSteps({ isHomeGroup: false, ...row })).toEqual(steps),
)

test('the labels of the member tabs contain their counts, and the count of members leaves out the admins', () => {
  const labels = (isAdmin: boolean) =>
    getMemberTabs({ totalMembers: 12, totalAdmins: 3, memberRequests: [{}] } as Membership, isAdmin, groupText(t, false)).map(
      ({ label }) => label,
    )
  expect(labels(false)).toEqual(['9 Members', '3 Admins'])
  expect(labels(true).slice(2)).toEqual(['1 Request to join', '0 Invites sent', '0 Email invites sent'])
})

const people = (...ids: string[]) => ({ results: ids.map((_id) => ({ _id })), cursor: ids.at(-1), hasMore: true })
const membershipResult = (members: object, owners: object, totalMembers: number, memberInvites: object[] = []) =>
  ({ groupById: { _id: 'g', members, owners, totalMembers, memberInvites } }) as unknown as GroupMembershipQuery

test('a role change moves the person between the lists of members and admins, and both lists keep their loaded pages', () => {
  const loaded = membershipResult({ ...people('a', 'b'), cursor: 'b' }, people('x'), 3)
  const afterMove = (to: 'members' | 'owners' | undefined, ...invites: object[]) =>
    mergeMembership(loaded, membershipResult(people('a'), people('x'), 4, invites), { person: { _id: 'a' } as never, to })
  const lists = ({ groupById }: GroupMembershipQuery) =>
    [groupById?.members, groupById?.owners].map((list) => list?.results?.map(({ _id }) => _id).join(''))
  expect([lists(afterMove('owners')), lists(afterMove('members')), lists(afterMove(undefined))]).toEqual([
    ['b', 'xa'],
    ['ba', 'x'],
    ['b', 'x'],
  ])
  expect(lists(afterMove('members', { user: { _id: 'a' } }))).toEqual(['b', 'x'])
  expect(afterMove(undefined).groupById).toMatchObject({ totalMembers: 4, members: { cursor: 'b', hasMore: true } })
})

test('in the member panel, only the list of the open tab loads its next page', () => {
  const membership = { owners: { hasMore: false }, members: { hasMore: true } } as Membership
  expect(getUnfinishedList(membership, 'members')).toBe('members')
  expect(getUnfinishedList(membership, 'admins')).toBeUndefined()
  expect(getUnfinishedList(membership, 'email-invites')).toBeUndefined()
})

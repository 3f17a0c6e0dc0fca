import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import type { GroupAction, GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import {
  AddGroupToUser,
  AddUserToGroup,
  BulkInviteUsersByEmail,
  DeleteGroup,
  ExpressInterestInGroup,
  RespondNotGoingToGroupEvent,
  UpdateGroup,
} from 'qv-core/graphql/user/generated/mutations'
import { GroupById, GroupByShortCode } from 'qv-core/graphql/user/generated/queries'
import { OnUpdatedGroupMembership } from 'qv-core/graphql/user/generated/subscriptions'
import { beforeEach, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { addCard } from '../card/tree'
import { runAsCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, type Standing, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { createGroup } from './changes'
import { acceptEmailInvites } from './emailInvitations'

const people = ['host', 'second', 'member', 'guest', 'applicant', 'stranger', 'boss']

const addMembership = (user: string, standing: Standing, group = 'club') =>
  memberships.insert({ _id: pairId(group, user), group, user, standing, invitedAs: standing === 'invited' ? 'member' : null, since: 0 })
const standingOf = (user: string, group = 'club') => memberships.get(pairId(group, user))?.standing

beforeEach(() => {
  openDatabase(':memory:')
  for (const _id of people) users.insert({ _id, type: 'normal', profile: { full_name: _id }, created: 0, isUserSuperAdmin: _id === 'boss' })
  const group = { profile: { full_name: 'Club' }, shelf: null, created: 0, active: 0 }
  groups.insert({ ...group, _id: 'club', username: 'club', settings: { protectionLevel: 'private', shortCode: 'CLUB' } })
  groups.insert({ ...group, _id: 'party', username: 'party', subtype: 'event', settings: { protectionLevel: 'public' } })
  addMembership('host', 'admin')
  addMembership('second', 'admin')
  addMembership('member', 'member')
  addMembership('guest', 'invited')
  addMembership('applicant', 'requested')
  addMembership('host', 'admin', 'party')
})

const actionsOf = async (user: string | undefined, group = 'club') =>
  (await ask<{ groupById: { groupActionsAllowed: GroupAction[] } }>(user, `{ groupById(_id: "${group}") { groupActionsAllowed } }`))
    .groupById.groupActionsAllowed

test.each<[string, object, GroupAction, Standing]>([
  ['public', {}, 'joinGroup', 'member'],
  ['public', { approvalRequired: true }, 'joinGroup', 'member'],
  ['private', {}, 'joinGroup', 'member'],
  ['private', { approvalRequired: true }, 'requestJoinGroup', 'requested'],
  ['secret', {}, 'requestJoinGroup', 'requested'],
  ['unset', {}, 'requestJoinGroup', 'requested'],
])('a %s group with the settings %j offers a stranger the action %s', async (protectionLevel, settings, action, standing) => {
  groups.update('club', { settings: { ...settings, shortCode: 'CLUB', protectionLevel: protectionLevel as 'public' } })
  expect(await actionsOf('stranger')).toEqual([action])
  await ask('stranger', AddUserToGroup, { groupId: 'club', userId: 'stranger' })
  expect(standingOf('stranger')).toBe(standing)
  // The code lets everybody in immediately, even with a pending request, and the group becomes their active group.
  for (const person of ['stranger', 'applicant']) {
    await ask(person, AddGroupToUser, { shortCode: ' club ' })
    expect([standingOf(person), users.get(person)?.activeGroup]).toEqual(['member', 'club'])
  }
})

test('the admins of a closed group are notified when somebody joins with its invite code, even if one has blocked the other', async () => {
  const textsFor = async (user: string) =>
    (await ask(user, GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!.map(({ messageDetails }) => messageDetails?.body)
  groups.update('club', { settings: { shortCode: 'CLUB', protectionLevel: 'private', approvalRequired: true } })
  setMark('block', 'host', 'stranger')
  // The stranger has just sent and withdrawn many requests to connect.
  rateLimits.notificationsToOne.record('stranger host', 30)
  await runAsCaller('stranger', () => ask('stranger', AddGroupToUser, { shortCode: 'CLUB' }))
  setMark('block', 'stranger', 'second')
  groups.update('club', { settings: { shortCode: 'CLUB', protectionLevel: 'public' } })
  await ask('boss', AddGroupToUser, { shortCode: 'CLUB' })
  expect(await Promise.all(['host', 'second', 'member'].map(textsFor))).toEqual([
    ['**stranger** has joined **Club**.'],
    ['**stranger** has joined **Club**.'],
    [],
  ])
})

test("a removed member can't rejoin with the invite code", async () => {
  const enterCode = () => ask('member', AddGroupToUser, { shortCode: 'CLUB' })
  groups.update('club', { settings: { shortCode: 'CLUB', protectionLevel: 'private', approvalRequired: true } })
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member', remove: true })
  await enterCode()
  expect(standingOf('member')).toBe('requested')
  await enterCode()
  expect(standingOf('member')).toBe('requested')
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member' })
  await ask('member', AddUserToGroup, { groupId: 'club', userId: 'member', remove: true })
  await enterCode()
  expect(standingOf('member')).toBe('member')
})

test('a removed member of an open group has to ask to join again, and can comment there only afterwards', async () => {
  groups.update('club', { settings: { protectionLevel: 'public' } })
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member', remove: true })
  for (const userId of ['member', 'stranger']) await ask(userId, AddUserToGroup, { groupId: 'club', userId })
  const streamId = addCard({ type: 'chapter', title: 'Songs', group: 'club' })._id
  const comment = (who: string) => ask(who, AddComment, { streamId, body: 'Hello' })
  await comment('stranger')
  await expect(comment('member')).rejects.toThrow('has removed you')
  // Saving the settings of an open group approves everybody else who is waiting.
  await ask('host', UpdateGroup, { input: { _id: 'club', summary: 'We sing' } })
  expect(['member', 'stranger', 'applicant'].map((who) => standingOf(who))).toEqual(['requested', 'member', 'member'])
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member' })
  await comment('member')
})

test('removing a member also removes them from all subgroups, and subgroups without another admin go to the admin who removed them', async () => {
  const subgroup = (name: string, protectionLevel: 'private' | 'public', standing: Standing) => {
    const { _id } = createGroup(users.get('host')!, { name, subtype: 'event', settings: { protectionLevel } }, groups.get('club'))
    addMembership('member', standing, _id)
    return _id
  }
  const [museum, fair, ball, camp] = [
    subgroup('Museum', 'private', 'member'),
    subgroup('Fair', 'public', 'member'),
    subgroup('Ball', 'public', 'admin'),
    subgroup('Camp', 'private', 'admin'),
  ]
  memberships.remove(pairId(camp, 'host'))
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member', remove: true })
  expect([museum, fair, ball, camp].map((id) => standingOf('member', id))).toEqual([undefined, undefined, undefined, undefined])
  expect(standingOf('host', camp)).toBe('admin')
})

test('after a member was removed from a closed group, its invite code only creates requests until the code is changed', async () => {
  const joinAs = async (_id: string, shortCode: string) => {
    users.insert({ _id, type: 'normal', profile: { full_name: _id }, created: 0 })
    await ask(_id, AddGroupToUser, { shortCode })
    return standingOf(_id)
  }
  const codeRequiresApproval = async () => (await ask('host', GroupById, { _id: 'club' })).groupById!.codeRequiresApproval
  groups.update('club', { settings: { shortCode: 'CLUB', protectionLevel: 'secret' } })
  expect(await joinAs('early', 'CLUB')).toBe('member')
  expect(await codeRequiresApproval()).toBe(false)
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'member', remove: true })
  expect(await joinAs('alias', 'CLUB')).toBe('requested')
  // The join page needs the code to send the request.
  const { groupByShortCode } = await ask('stranger', GroupByShortCode, { shortCode: 'CLUB' })
  expect(groupByShortCode).toMatchObject({ codeRequiresApproval: true, settings: { shortCode: 'CLUB' } })
  expect(await codeRequiresApproval()).toBe(true)
  await ask('host', UpdateGroup, { input: { _id: 'club', settings: { shortCode: 'NEWCLUB' } } })
  expect(await joinAs('friend', 'NEWCLUB')).toBe('member')

  // Another removal doesn't make the earlier code safe.
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'friend', remove: true })
  await ask('host', UpdateGroup, { input: { _id: 'club', settings: { shortCode: 'CLUB' } } })
  expect(await joinAs('late', 'CLUB')).toBe('requested')
})

test("a member removed from an open group can't join it after it was closed, neither by code nor by an earlier email invitation", async () => {
  const membership = { groupId: 'club', userId: 'member' }
  const emailAndNames = [{ email: 'member@home.example' }]
  users.update('host', { isVerified: true })
  await ask('host', BulkInviteUsersByEmail, { input: { groupId: 'club', emailAndNames } })
  await ask('host', AddUserToGroup, { ...membership, remove: true })
  await ask('host', UpdateGroup, { input: { _id: 'club', settings: { approvalRequired: true } } })
  await ask('member', AddGroupToUser, { shortCode: 'CLUB' })
  acceptEmailInvites(users.update('member', { email: 'member@home.example' }))
  expect(standingOf('member')).toBe('requested')
  // An invitation that an admin sends after the removal lets the person join.
  await ask('member', AddUserToGroup, { ...membership, remove: true })
  await ask('host', AddUserToGroup, membership)
  await ask('member', AddUserToGroup, membership)
  expect(standingOf('member')).toBe('member')
})

test('if an event requires approval, people who join with its invite code need it too', async () => {
  groups.update('club', { subtype: 'event', settings: { shortCode: 'CLUB', protectionLevel: 'private', approvalRequired: true } })
  await ask('stranger', AddGroupToUser, { shortCode: 'CLUB' })
  expect(standingOf('stranger')).toBe('requested')
})

test('when a group becomes private, new members need approval by default', async () => {
  const saveSettings = async (settings: GroupSettingsInput) => {
    await ask('host', UpdateGroup, { input: { _id: 'club', settings } })
    return actionsOf('stranger')
  }
  expect(await saveSettings({ protectionLevel: 'public' })).toEqual(['joinGroup'])
  expect(await saveSettings({ protectionLevel: 'private' })).toEqual(['requestJoinGroup'])
  expect(await saveSettings({ approvalRequired: false })).toEqual(['joinGroup'])
  expect(await saveSettings({ protectionLevel: 'private', groupChatroom: true })).toEqual(['joinGroup'])
})

// Each row: the actor, the person whose membership they change, the change, and the person's standing afterwards.
test.each<[string, string, object, Standing | 'removed' | 'rejected']>([
  ['guest', 'guest', {}, 'member'],
  ['guest', 'guest', { admin: true }, 'member'],
  ['guest', 'guest', { remove: true }, 'removed'],
  ['member', 'member', { remove: true }, 'removed'],
  ['member', 'member', { admin: true }, 'member'],
  ['applicant', 'applicant', {}, 'requested'],
  ['applicant', 'applicant', { admin: true }, 'requested'],
  ['applicant', 'applicant', { remove: true }, 'removed'],
  ['host', 'host', { admin: false }, 'member'],
  ['host', 'applicant', {}, 'member'],
  ['host', 'applicant', { admin: true }, 'admin'],
  ['host', 'stranger', {}, 'invited'],
  ['host', 'member', { admin: true }, 'admin'],
  ['host', 'second', { admin: false }, 'member'],
  ['host', 'member', { remove: true }, 'removed'],
  ['boss', 'boss', {}, 'member'],
  ['boss', 'member', { admin: true }, 'admin'],
  ['member', 'applicant', {}, 'rejected'],
  ['member', 'host', { remove: true }, 'rejected'],
  ['stranger', 'member', { admin: true }, 'rejected'],
  ['applicant', 'member', { remove: true }, 'rejected'],
])('when the user "%s" sends addUserToGroup for "%s" with %j, the result is "%s"', async (actor, person, change, expected) => {
  const before = standingOf(person)
  const update = ask(actor, AddUserToGroup, { groupId: 'club', userId: person, ...change })
  if (expected !== 'rejected') await update
  else await expect(update).rejects.toThrow('Only administrators')
  expect(standingOf(person) ?? 'removed').toBe(expected === 'rejected' ? (before ?? 'removed') : expected)
})

test('pending requests are approved when the group no longer requires approval', async () => {
  const setApprovalRequired = (approvalRequired: boolean) =>
    ask('host', UpdateGroup, { input: { _id: 'club', settings: { approvalRequired } } })
  await setApprovalRequired(true)
  expect(standingOf('applicant')).toBe('requested')
  await setApprovalRequired(false)
  expect([standingOf('applicant'), standingOf('guest')]).toEqual(['member', 'invited'])
})

test.each([
  ['left', () => ask('host', AddUserToGroup, { groupId: 'club', userId: 'host', remove: true })],
  ['deactivated their account', () => ask('host', 'mutation { deactivateAccount }')],
  ['been replaced by a child', () => users.update('host', { type: 'child' })],
  ['been replaced by an account that nobody has claimed', () => users.update('host', { accountStatus: 'invited' })],
])("after the other admin has %s, the last admin can't leave the group", async (_, leave) => {
  await leave()
  await expect(ask('second', AddUserToGroup, { groupId: 'club', userId: 'second', remove: true })).rejects.toThrow('needs an administrator')
  expect(standingOf('second')).toBe('admin')
})

test('a new response to an event replaces the previous one, and people who responded can still join a secret event', async () => {
  const event = { groupId: 'party', userId: 'member' }
  expect(await actionsOf(undefined, 'party')).toEqual(['loggedOutRSVP', 'loggedOutExpressInterest'])
  await ask('member', ExpressInterestInGroup, event)
  expect(standingOf('member', 'party')).toBe('interested')
  await ask('member', AddUserToGroup, event)
  expect(await actionsOf('member', 'party')).toEqual(['leaveGroup', 'expressInterest', 'respondNotGoing'])
  groups.update('party', { settings: { protectionLevel: 'secret' } })
  await ask('member', RespondNotGoingToGroupEvent, event)
  expect(standingOf('member', 'party')).toBe('notGoing')
  expect(await actionsOf('member', 'party')).toEqual(['joinGroup', 'expressInterest', 'respondNotGoing'])
  await ask('member', AddUserToGroup, event)
  expect(standingOf('member', 'party')).toBe('member')
  await expect(ask('stranger', ExpressInterestInGroup, { ...event, userId: 'stranger' })).rejects.toThrow('no access')
  await expect(ask('host', ExpressInterestInGroup, event)).rejects.toThrow('answer for themselves')
})

test('membership changes are published to everybody who can find the group', async () => {
  const events = await collectEvents('host', OnUpdatedGroupMembership, { groupId: 'club' })
  groups.update('club', { settings: { protectionLevel: 'secret' } })
  const outside = await collectEvents('stranger', OnUpdatedGroupMembership, { groupId: 'club' })
  await ask('guest', AddUserToGroup, { groupId: 'club', userId: 'guest' })
  await waitForEvents()
  expect(events.map((each) => each.groupMembershipUpdated?.totalMembers)).toEqual([4])
  expect(outside).toEqual([])

  const guest = await collectEvents('guest', OnUpdatedGroupMembership, { groupId: 'club' })
  await ask('host', AddUserToGroup, { groupId: 'club', userId: 'guest', remove: true })
  await waitForEvents()
  expect(guest).toMatchObject([{ groupMembershipUpdated: { currentUserIsMember: false, groupActionsAllowed: ['requestJoinGroup'] } }])

  const member = await collectEvents('member', OnUpdatedGroupMembership, { groupId: 'club' })
  await ask('host', DeleteGroup, { _id: 'club' })
  await waitForEvents()
  expect(member).toEqual([{ groupMembershipUpdated: null }])
})

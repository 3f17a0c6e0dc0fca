import {
  AddGroupToUser,
  AddUserToGroup,
  LetInMembers,
  RespondNotGoingToGroupEvent,
  UpdateGroup,
} from 'qv-core/graphql/user/generated/mutations'
import { GroupById, GroupMembership } from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { areChildAndStranger, isHiddenByBlock } from '../permissions'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { createGroup } from './changes'

const CHILDREN = { child: 'parent', decoy: 'passerBy' }

beforeEach(() => {
  openDatabase(':memory:')
  for (const _id of ['host', 'parent', 'guest', 'passerBy']) users.insert({ _id, type: 'normal', profile: { full_name: _id }, created: 0 })
  for (const [_id, guardian] of Object.entries(CHILDREN))
    users.insert({ _id, type: 'child', guardian, profile: { full_name: _id }, created: 0 })
})

test('after an open group becomes private, its earlier members stay strangers to its children until an admin approves them', async () => {
  const { _id: groupId } = createGroup(users.get('host')!, { name: 'Kites', subtype: 'event', settings: { protectionLevel: 'public' } })
  const join = (by: string, userId: string) => ask(by, AddUserToGroup, { groupId, userId })
  for (const who of ['parent', 'passerBy']) await join(who, who)
  for (const [child, guardian] of Object.entries(CHILDREN)) await join(guardian, child)
  await join('host', 'guest')
  await join('guest', 'guest')
  const waiting = async () => {
    const { groupById } = await ask('host', GroupMembership, { _id: groupId })
    return groupById?.memberRequests?.map(({ user }) => user?._id)
  }
  const strangers = () =>
    ['host', 'parent', 'guest', 'passerBy', 'decoy'].filter((who) => areChildAndStranger(users.get(who), users.get('child')!))
  expect([await waiting(), strangers()]).toEqual([[], ['guest', 'passerBy', 'decoy']])
  await ask('host', UpdateGroup, { input: { _id: groupId, settings: { protectionLevel: 'private', approvalRequired: true } } })
  expect([await waiting(), strangers()]).toEqual([
    ['parent', 'passerBy'],
    ['guest', 'passerBy', 'decoy'],
  ])

  // Approving a parent also approves their child.
  await join('host', 'parent')
  expect([await waiting(), strangers()]).toEqual([['passerBy'], ['passerBy', 'decoy']])
  // Declining the event and joining again neither counts as approval nor revokes it.
  for (const who of ['guest', 'passerBy']) {
    await ask(who, RespondNotGoingToGroupEvent, { groupId, userId: who })
    await join(who, who)
  }
  expect(strangers()).toEqual(['passerBy', 'decoy'])
  // People who have declined aren't approved together with the members, because the admin doesn't see them.
  await ask('passerBy', RespondNotGoingToGroupEvent, { groupId, userId: 'passerBy' })
  await ask('host', LetInMembers, { groupId })
  await join('passerBy', 'passerBy')
  expect(strangers()).toEqual(['passerBy'])
  await ask('host', AddUserToGroup, { groupId, userId: 'passerBy', remove: true })
  await join('passerBy', 'passerBy')
  await join('host', 'passerBy')
  expect(strangers()).toEqual(['decoy'])
  // Removing a guardian also removes their child, who has to join again.
  await join('passerBy', 'decoy')
  expect(strangers()).toEqual(['decoy'])
  await join('host', 'decoy')
  expect(strangers()).toEqual([])
})

test('an admin can approve all members at once, including those who joined with the invite code while it was public', async () => {
  const { _id: groupId } = createGroup(users.get('host')!, {
    name: 'Marbles',
    settings: { protectionLevel: 'public', shortCode: 'MARBLES' },
  })
  const join = (by: string, userId: string) => ask(by, AddUserToGroup, { groupId, userId })
  for (const who of ['parent', 'passerBy']) await join(who, who)
  // Everybody can read the code of an open group.
  await ask('guest', AddGroupToUser, { shortCode: 'MARBLES' })
  for (const [child, guardian] of Object.entries(CHILDREN)) await join(guardian, child)
  await ask('host', UpdateGroup, { input: { _id: groupId, settings: { protectionLevel: 'private', approvalRequired: true } } })
  const meetsChild = () => ['guest', 'passerBy', 'decoy'].filter((who) => !areChildAndStranger(users.get(who), users.get('child')!))
  // The guest has blocked the passer-by, who joined without approval. So the passer-by can't see the guest in the group.
  setMark('block', 'guest', 'passerBy')
  const isGuestHidden = () => isHiddenByBlock(users.get('passerBy'), users.get('guest')!, { group: groups.get(groupId) })
  expect([meetsChild(), isGuestHidden()]).toEqual([[], true])
  await expect(ask('passerBy', LetInMembers, { groupId })).rejects.toThrow()
  await ask('host', LetInMembers, { groupId })
  expect([meetsChild(), isGuestHidden()]).toEqual([['guest', 'passerBy', 'decoy'], false])

  // A member who joined without approval can't read the code. With it, they could leave and come back as an approved member.
  type Found = { groupById: { settings: { shortCode: string | null } } }
  const codeFor = async (who: string) =>
    (await ask<Found>(who, `{ groupById(_id: "${groupId}") { settings { shortCode } } }`)).groupById.settings.shortCode
  memberships.update(pairId(groupId, 'passerBy'), { walkedIn: true })
  expect([await codeFor('passerBy'), await codeFor('parent')]).toEqual([null, 'MARBLES'])

  // The formerly public code only lets people ask to join, and admins are told so. With a new code, people join as approved members.
  const codeRequiresApproval = async () => (await ask('host', GroupById, { _id: groupId })).groupById!.codeRequiresApproval
  expect(await codeRequiresApproval()).toBe(true)
  for (const [who, shortCode] of [
    ['late', 'MARBLES'],
    ['later', 'NEW'],
  ] as const) {
    users.insert({ _id: who, type: 'normal', profile: { full_name: who }, created: 0 })
    await ask('host', UpdateGroup, { input: { _id: groupId, settings: { shortCode } } })
    await ask(who, AddGroupToUser, { shortCode })
  }
  expect(await codeRequiresApproval()).toBe(false)
  expect(['late', 'later'].map((who) => memberships.get(pairId(groupId, who))?.standing)).toEqual(['requested', 'member'])
  expect(['late', 'later'].map((who) => areChildAndStranger(users.get(who), users.get('child')!))).toEqual([true, false])
})

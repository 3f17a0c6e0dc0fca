import { beforeAll, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, users } from '../store/records'
import { admission, type OpenedGroup } from '.'

const people = [
  'visitor',
  'stranger',
  'invited',
  'removed',
  'adminAbove',
  'decliner',
  'childOfMember',
  'childOfStranger',
  'childOfInvited',
] as const

const CLOSED = { settings: { protectionLevel: 'private', approvalRequired: true, shortCode: 'OAK' } } as const

beforeAll(() => {
  openDatabase(':memory:')
  for (const _id of [...people.slice(1, -3), 'member']) users.insert({ _id, type: 'normal', profile: {}, created: 0 })
  users.insert({ _id: 'childOfMember', type: 'child', guardian: 'member', profile: {}, created: 0 })
  users.insert({ _id: 'childOfInvited', type: 'child', guardian: 'invited', profile: {}, created: 0 })
  users.insert({ _id: 'childOfStranger', type: 'child', guardian: 'stranger', profile: {}, created: 0 })
  for (const [_id, parentGroup] of [['school'], ['class', 'school']] as const)
    groups.insert({ _id, parentGroup, username: _id, profile: {}, settings: {}, shelf: null, created: 0, active: 0 })
  const add = (group: string, user: string, more: Pick<Parameters<typeof memberships.insert>[0], 'standing' | 'invitedAs' | 'walkedIn'>) =>
    memberships.insert({ _id: pairId(group, user), group, user, since: 0, ...more })
  add('school', 'adminAbove', { standing: 'admin' })
  add('class', 'member', { standing: 'member' })
  add('class', 'invited', { standing: 'invited', invitedAs: 'member' })
  // Joined while the event was open, then answered "not going".
  add('class', 'decliner', { standing: 'notGoing', invitedAs: 'member', walkedIn: true })
  setMark('putOut', 'removed', 'class')
})

// One column per person, in the order of `people`. a: joins as an approved member, u: joins as an unapproved member, -: can only ask to join.
test.each<[string, Partial<OpenedGroup>, string]>([
  ['an open group', { settings: { protectionLevel: 'public' } }, 'u u a - a u a u a'],
  ['a private group without approval', { settings: { protectionLevel: 'private' } }, 'u u a - a u a u a'],
  ['a closed group', CLOSED, '- - a - a u - - -'],
  ['a secret group', { settings: { protectionLevel: 'secret' } }, '- - a - a u - - -'],
  ['a group without a protection level', {}, '- - a - a u - - -'],
  ['a closed group with its invite code', { ...CLOSED, openedBy: 'code' }, 'a a a - a u a a a'],
  ['a closed event with its invite code', { ...CLOSED, openedBy: 'code', subtype: 'event' }, '- - a - a u - - -'],
  ['a closed group with a code that was public', { ...CLOSED, openedBy: 'code', openCode: 'OAK' }, '- - a - a u - - -'],
  [
    'a closed group with a code that a removed member knows',
    { ...CLOSED, openedBy: 'code', compromisedCodes: ['OAK'] },
    '- - a - a u - - -',
  ],
  ['a closed group with a ticket', { ...CLOSED, openedBy: 'ticket' }, 'u u a - a u a u a'],
  ['a closed group with the address of an emailed invitation', { ...CLOSED, openedBy: 'invitation' }, '- - a - a u - - -'],
])('the expected people can join %s', (_name, state, expected) => {
  const group = { ...groups.get('class')!, ...state }
  const abbreviations = { approved: 'a', unapproved: 'u', request: '-' }
  const expectedByPerson = Object.fromEntries(expected.split(' ').map((value, index) => [people[index], value]))
  expect(Object.fromEntries(people.map((person) => [person, abbreviations[admission(users.get(person), group)]]))).toEqual(expectedByPerson)
})

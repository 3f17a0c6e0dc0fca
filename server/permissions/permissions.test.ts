import { beforeAll, expect, test } from 'vitest'
import { openDatabase } from '../store/database'
import { applications, type CardRecord, cardRoles, cards, groups, memberships, pairId, type Standing, users } from '../store/records'
import {
  areChildAndStranger,
  canEditCard,
  canFindGroup,
  canManageCard,
  canPostIn,
  canSpeakTo,
  canViewContactDetails,
  cardAccess,
  groupAccess,
  isGroupAdmin,
  isGroupMember,
  personAccess,
  type Viewer,
} from '.'

const people = ['visitor', 'stranger', 'member', 'admin', 'adminAbove', 'author', 'roleHolder', 'superAdmin', 'leftFounder'] as const
type Person = (typeof people)[number]

const viewer = (person: Person): Viewer => users.get(person)
const card = (id: string): CardRecord => cards.get(id)!
const group = (id: string) => groups.get(id)!
const child = () => users.get('child')!

beforeAll(() => {
  openDatabase(':memory:')
  for (const person of people.slice(1))
    users.insert({ _id: person, type: 'normal', profile: {}, created: 0, isUserSuperAdmin: person === 'superAdmin' })
  users.insert({ _id: 'child', type: 'child', profile: {}, created: 0 })
  cards.insert({ _id: 'loose', url: 'loose', type: 'text', parent: null, shelf: 'loose', author: 'author' })
  for (const level of ['public', 'private', 'secret'] as const) {
    groups.insert({ _id: `${level}Above`, username: `${level}Above`, profile: {}, settings: {}, shelf: null, created: 0, active: 0 })
    groups.insert({
      _id: level,
      username: level,
      parentGroup: `${level}Above`,
      profile: {},
      settings: { protectionLevel: level },
      shelf: `${level} shelf`,
      created: 0,
      active: 0,
    })
    const join = (of: string, user: Person | 'child', standing: Standing) =>
      memberships.insert({ _id: pairId(of, user), group: of, user, standing, since: 0 })
    join(level, 'member', 'member')
    join(level, 'child', 'member')
    join(level, 'author', 'member')
    join(level, 'admin', 'admin')
    join(`${level}Above`, 'adminAbove', 'admin')

    const add = (name: string, parent: string | null, more: Partial<CardRecord> = {}) =>
      cards.insert({
        _id: `${level} ${name}`,
        url: `${level} ${name}`,
        type: 'text',
        parent: parent && `${level} ${parent}`,
        shelf: `${level} shelf`,
        author: null,
        ...more,
      })
    // A public library doesn't open the closed groups in it, and neither does a role there.
    add('library', null, { type: 'library', library_settings: { protectionLevel: 'public' } })
    add('shelf', 'library', { type: 'shelf', group: level, author: 'leftFounder' })
    add('chapter', 'shelf', { type: 'chapter', library_settings: { allowPostbox: true }, author: 'leftFounder' })
    add('post', 'chapter', { author: 'author' })
    add('old post', 'chapter', { author: 'leftFounder' })
    add('post by a reader of the library', 'chapter', { author: 'stranger' })
    add('public page', 'shelf', { library_settings: { protectionLevel: 'public' } })
    add('board', 'shelf', { library_settings: { protectionLevel: 'private', accessRoleWhitelist: ['admin'] } })
    add('posting', 'chapter', { type: 'posting', author: 'author' })
    add('tasks', 'posting', { type: 'task', author: 'author' })
    applications.insert({ posting: `${level} posting`, user: 'member', status: 'ACCEPTED', createdAt: '', data: null })
    applications.insert({ posting: `${level} posting`, user: 'stranger', status: 'OPEN', createdAt: '', data: null })
    cardRoles.insert({ _id: pairId(`${level} library`, 'stranger'), card: `${level} library`, user: 'stranger', role: 'view' })
    cardRoles.insert({ _id: pairId(`${level} shelf`, 'roleHolder'), card: `${level} shelf`, user: 'roleHolder', role: 'view' })
  }
})

// One column per person, in the order of `people`. f: full access, p: preview, n: none; y: yes, -: no.
test.each<[string, (who: Viewer) => unknown, string]>([
  ['can read a post of a public group', (who) => cardAccess(who, card('public post')), 'f f f f f f f f f'],
  ['can read a post of a private group', (who) => cardAccess(who, card('private post')), 'p p f f f f f f p'],
  ['can read a post of a secret group', (who) => cardAccess(who, card('secret post')), 'n n f f f f f f n'],
  ['can read the public page of a private group', (who) => cardAccess(who, card('private public page')), 'f f f f f f f f f'],
  ['can read the public page of a secret group', (who) => cardAccess(who, card('secret public page')), 'n n f f f f f f n'],
  ['can read a page for admins', (who) => cardAccess(who, card('public board')), 'p p p f f p p f p'],
  ['can read the tasks of accepted applicants', (who) => cardAccess(who, card('public tasks')), 'n n f f f f n f n'],
  ['can read a card without a parent', (who) => cardAccess(who, card('loose')), 'n n n n n f n f n'],
  ['can edit a post', (who) => canEditCard(who, card('public post')), '- - - y y y - y -'],
  ['can edit a chapter', (who) => canEditCard(who, card('public chapter')), '- - - y y - - y -'],
  ['can edit a post whose author has left', (who) => canEditCard(who, card('public old post')), '- - - y y - - y -'],
  [
    'can edit a post by a reader of the library',
    (who) => canEditCard(who, card('public post by a reader of the library')),
    '- y - y y - - y -',
  ],
  ['can manage access to a post', (who) => canManageCard(who, card('public post')), '- - - y y - - y -'],
  ['can post below a post whose author has left', (who) => canPostIn(who, card('public old post')), '- - - y y - - y -'],
  ['can post in a chapter of a public group', (who) => canPostIn(who, card('public chapter')), '- - y y y y - y -'],
  ["can post in a shelf that doesn't accept posts", (who) => canPostIn(who, card('public shelf')), '- - - y y - - y -'],
  ['can see a public group', (who) => groupAccess(who, group('public')), 'f f f f f f f f f'],
  ['can see a private group', (who) => groupAccess(who, group('private')), 'p p f f f f p f p'],
  ['can find a private group', (who) => canFindGroup(who, group('private')), 'y y y y y y y y y'],
  ['can find a secret group', (who) => canFindGroup(who, group('secret')), '- - y y y y - y -'],
  ['is a member of a group', (who) => isGroupMember(who, group('public')), '- - y y y y - y -'],
  ['is an admin of a group', (who) => isGroupAdmin(who, group('public')), '- - - y y - - y -'],
  ['can see the contact details of a member', (who) => canViewContactDetails(who, users.get('member')!), '- - y y - - - y -'],
  ['can see the profile of a child', (who) => personAccess(who, child()), 'n n p f f p n f n'],
  [
    'show a child their private profile',
    (who) => (who ? personAccess(child(), { ...who, profile: { protectionLevel: 'private' } }) : 'none'),
    'n n p f p p n p n',
  ],
  ['can contact a child', (who) => canSpeakTo(who, child()), '- - - y y - - y -'],
  ['is a stranger to a child', (who) => areChildAndStranger(who, child()), 'y y - - - - y - y'],
  ['is a stranger to a child, with the arguments swapped', (who) => !who || areChildAndStranger(child(), who), 'y y - - - - y - y'],
])('the expected people, and nobody else, %s', (_name, getResult, expected) => {
  const abbreviate = (value: unknown) => (value === true ? 'y' : value === false ? '-' : String(value)[0])
  const expectedByPerson = Object.fromEntries(expected.split(' ').map((value, index) => [people[index], value]))
  expect(Object.fromEntries(people.map((person) => [person, abbreviate(getResult(viewer(person)))]))).toEqual(expectedByPerson)
})

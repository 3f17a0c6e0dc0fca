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
  canViewContact,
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
    add('shelf', null, { type: 'shelf', group: level, author: 'leftFounder' })
    add('chapter', 'shelf', { type: 'chapter', library_settings: { allowPostbox: true }, author: 'leftFounder' })
    add('post', 'chapter', { author: 'author' })
    add('old post', 'chapter', { author: 'leftFounder' })
    add('public page', 'shelf', { library_settings: { protectionLevel: 'public' } })
    add('board', 'shelf', { library_settings: { protectionLevel: 'private', accessRoleWhitelist: ['admin'] } })
    add('posting', 'chapter', { type: 'posting', author: 'author' })
    add('tasks', 'posting', { type: 'task', author: 'author' })
    applications.insert({ posting: `${level} posting`, user: 'member', status: 'ACCEPTED', createdAt: '', data: null })
    applications.insert({ posting: `${level} posting`, user: 'stranger', status: 'OPEN', createdAt: '', data: null })
    cardRoles.insert({ _id: pairId(`${level} shelf`, 'roleHolder'), card: `${level} shelf`, user: 'roleHolder', role: 'view' })
  }
})

// One column a person, in the order of `people`: f full, p preview, n none; y yes, - no.
test.each<[string, (who: Viewer) => unknown, string]>([
  ['reads a post of a public group', (who) => cardAccess(who, card('public post')), 'f f f f f f f f f'],
  ['reads a post of a private group', (who) => cardAccess(who, card('private post')), 'p p f f f f f f p'],
  ['reads a post of a secret group', (who) => cardAccess(who, card('secret post')), 'n n f f f f f f n'],
  ['reads the public page of a private group', (who) => cardAccess(who, card('private public page')), 'f f f f f f f f f'],
  ['reads the public page of a secret group', (who) => cardAccess(who, card('secret public page')), 'n n f f f f f f n'],
  ['reads what is for administrators', (who) => cardAccess(who, card('public board')), 'p p p f f p p f p'],
  ['reads the tasks of those who got a place', (who) => cardAccess(who, card('public tasks')), 'n n f f f f n f n'],
  ['reads what lies nowhere', (who) => cardAccess(who, card('loose')), 'n n n n n f n f n'],
  ['edits a post', (who) => canEditCard(who, card('public post')), '- - - y y y - y -'],
  ['edits a chapter', (who) => canEditCard(who, card('public chapter')), '- - - y y - - y -'],
  ['edits what its author left behind', (who) => canEditCard(who, card('public old post')), '- - - y y - - y -'],
  ['decides who reads a post', (who) => canManageCard(who, card('public post')), '- - - y y - - y -'],
  ['posts below an old post', (who) => canPostIn(who, card('public old post')), '- - - y y - - y -'],
  ['posts into a chapter of a public group', (who) => canPostIn(who, card('public chapter')), '- - y y y y - y -'],
  ['posts onto a shelf without a post box', (who) => canPostIn(who, card('public shelf')), '- - - y y - - y -'],
  ['sees a public group', (who) => groupAccess(who, group('public')), 'f f f f f f f f f'],
  ['sees a private group', (who) => groupAccess(who, group('private')), 'p p f f f f p f p'],
  ['finds a private group', (who) => canFindGroup(who, group('private')), 'y y y y y y y y y'],
  ['finds a secret group', (who) => canFindGroup(who, group('secret')), '- - y y y y - y -'],
  ['belongs to a group', (who) => isGroupMember(who, group('public')), '- - y y y y - y -'],
  ['administers a group', (who) => isGroupAdmin(who, group('public')), '- - - y y - - y -'],
  ["reads a member's address", (who) => canViewContact(who, users.get('member')!), '- - y y - - - y -'],
  ["reads a child's profile", (who) => personAccess(who, child()), 'n n p f f p n f n'],
  ['turns to a child', (who) => canSpeakTo(who, child()), '- - - y y - - y -'],
  ['is a stranger to a child of a closed group', (who) => areChildAndStranger(who, child()), 'y y - - - - y - y'],
  ['has a child of a closed group for a stranger', (who) => !who || areChildAndStranger(child(), who), 'y y - - - - y - y'],
])('%s', (_name, answer, expected) => {
  const short = (value: unknown) => (value === true ? 'y' : value === false ? '-' : String(value)[0])
  expect(people.map((person) => short(answer(viewer(person)))).join(' ')).toBe(expected)
})

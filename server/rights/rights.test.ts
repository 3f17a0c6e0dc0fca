import { beforeAll, expect, test } from 'vitest'
import { applications, type CardRecord, cardRoles, cards, groups, memberships, pair, type Standing, users } from '../records'
import { openDatabase } from '../store/database'
import {
  administersGroup,
  areStrangers,
  arrangesCard,
  belongsToGroup,
  cardSight,
  editsCard,
  findsGroup,
  groupSight,
  mayAddress,
  personSight,
  postsInto,
  readsContact,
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
      memberships.insert({ _id: pair(of, user), group: of, user, standing, since: 0 })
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
    cardRoles.insert({ _id: pair(`${level} shelf`, 'roleHolder'), card: `${level} shelf`, user: 'roleHolder', role: 'view' })
  }
})

// One column a person, in the order of `people`: w whole, h head, n nothing; y yes, - no.
test.each<[string, (who: Viewer) => unknown, string]>([
  ['reads a post of a public group', (who) => cardSight(who, card('public post')), 'w w w w w w w w w'],
  ['reads a post of a private group', (who) => cardSight(who, card('private post')), 'h h w w w w w w h'],
  ['reads a post of a secret group', (who) => cardSight(who, card('secret post')), 'n n w w w w w w n'],
  ['reads the public page of a private group', (who) => cardSight(who, card('private public page')), 'w w w w w w w w w'],
  ['reads the public page of a secret group', (who) => cardSight(who, card('secret public page')), 'n n w w w w w w n'],
  ['reads what is for administrators', (who) => cardSight(who, card('public board')), 'h h h w w h h w h'],
  ['reads the tasks of those who got a place', (who) => cardSight(who, card('public tasks')), 'n n w w w w n w n'],
  ['reads what lies nowhere', (who) => cardSight(who, card('loose')), 'n n n n n w n w n'],
  ['edits a post', (who) => editsCard(who, card('public post')), '- - - y y y - y -'],
  ['edits a chapter', (who) => editsCard(who, card('public chapter')), '- - - y y - - y -'],
  ['edits what its author left behind', (who) => editsCard(who, card('public old post')), '- - - y y - - y -'],
  ['decides who reads a post', (who) => arrangesCard(who, card('public post')), '- - - y y - - y -'],
  ['posts below an old post', (who) => postsInto(who, card('public old post')), '- - - y y - - y -'],
  ['posts into a chapter of a public group', (who) => postsInto(who, card('public chapter')), '- - y y y y - y -'],
  ['posts onto a shelf without a post box', (who) => postsInto(who, card('public shelf')), '- - - y y - - y -'],
  ['sees a public group', (who) => groupSight(who, group('public')), 'w w w w w w w w w'],
  ['sees a private group', (who) => groupSight(who, group('private')), 'h h w w w w h w h'],
  ['finds a private group', (who) => findsGroup(who, group('private')), 'y y y y y y y y y'],
  ['finds a secret group', (who) => findsGroup(who, group('secret')), '- - y y y y - y -'],
  ['belongs to a group', (who) => belongsToGroup(who, group('public')), '- - y y y y - y -'],
  ['administers a group', (who) => administersGroup(who, group('public')), '- - - y y - - y -'],
  ["reads a member's address", (who) => readsContact(who, users.get('member')!), '- - y y - - - y -'],
  ["reads a child's profile", (who) => personSight(who, child()), 'n n h w w h n w n'],
  ['turns to a child', (who) => mayAddress(who, child()), '- - - y y - - y -'],
  ['is a stranger to a child of a closed group', (who) => areStrangers(who, child()), 'y y - - - - y - y'],
  ['has a child of a closed group for a stranger', (who) => !who || areStrangers(child(), who), 'y y - - - - y - y'],
])('%s', (_name, answer, expected) => {
  const short = (value: unknown) => (value === true ? 'y' : value === false ? '-' : String(value)[0])
  expect(people.map((person) => short(answer(viewer(person)))).join(' ')).toBe(expected)
})

import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { getDefaultFilter } from '../defaultFilter'
import { getVisibilityRefSetting } from '../visibilityRefSetting'
import { getAliasDisplayInfo } from './aliasDisplayInfo'
import { getAliasThumbFallback, getDefaultAliasThumb, isDefaultAliasThumb, type Tile, usesDefaultAliasThumb } from './aliasThumbs'

const t = ((_key: string, english: string) => english) as TFunction

const thread = (changes: object) => ({
  __typename: 'MessageThreadAliasHandle',
  url: 'talk',
  thread: {
    participants: ['me', 'noor'].map((_id) => ({ user: { _id, profile: { full_name: _id, picture: `/${_id}.jpg` } } })),
    ...changes,
  },
})
const card = (type: string, item: object) => ({ __typename: 'AliasItem', url: 'mill', type, item })

test.each([
  [
    { to: '/u/noor', type: 'Profile', picture: '' },
    'a person',
    { __typename: 'UserAliasHandle', user: { _id: 'noor', profile: { full_name: 'Noor' } } },
  ],
  [false, 'a user without a name', { __typename: 'UserAliasHandle', user: { _id: 'noor', profile: {} } }],
  [{ to: '/messages/talk', title: 'noor', picture: '/noor.jpg' }, 'a conversation of two people', thread({})],
  [{ picture: '/group.jpg' }, 'the chat of a group', thread({ group: { profile: { picture: '/group.jpg' } } })],
  [{ to: '/s/a/b/spring', type: 'Channel' }, 'a channel', card('chapter', { title: 'Spring', reference: { href: '/s/a/b/spring' } })],
  [false, 'a channel without a parent', card('chapter', { title: 'Spring' })],
  [{ to: '/r/mill' }, 'a quest', card('rainbow_road', { title: 'Bats' })],
  [
    { to: '/c/mill', title: 'Look!', description: '', type: 'Post' },
    'a post without a title',
    card('text', { type: 'text', body: 'Look!' }),
  ],
])('getAliasDisplayInfo returns %j for %s', (expected, _, alias) => {
  const info = getAliasDisplayInfo(alias as never, t, { _id: 'me' })
  if (expected === false) expect(info).toBe(false)
  else expect(info).toMatchObject(expected as object)
})

const chapter = {
  type: 'chapter',
  media: { thumb: null },
  reference: { coverImage: '/cover.jpg', groupSource: { profile: { coverPhoto: '/group.jpg' } } },
}

test('a tile defaults to the picture of its target', () => {
  expect(getDefaultAliasThumb(chapter)).toBe('/group.jpg')
  expect(getDefaultAliasThumb({ ...chapter, media: { thumb: '/own.jpg' } })).toBe('/own.jpg')
  expect(getDefaultAliasThumb({ __typename: 'Group', profile: {} })).toBeNull()
  expect(getDefaultAliasThumb({ ...chapter, type: 'shelf' })).toBeNull()
  expect(getAliasThumbFallback({ type: 'chapter' }, {}, chapter)).toBe('/cover.jpg')
})

test.each<[boolean, Tile]>([
  [true, { type: 'shelf', thumb: null }],
  [false, { type: 'shelf', thumb: '/a.jpg' }],
  [true, { type: 'alias_external_link', thumb: null }],
  [false, { type: 'book', thumb: '/cover.jpg', item: chapter }],
  [true, { type: 'chapter', thumb: '/cover.jpg', item: chapter }],
])('isDefaultAliasThumb is %s for the new tile %j', (isDefault, tile) => {
  expect(isDefaultAliasThumb(tile)).toBe(isDefault)
})

test('usesDefaultAliasThumb detects the default picture of an existing tile', () => {
  expect(usesDefaultAliasThumb({ type: 'book' }, { type: 'book', thumb: '/cover.jpg', item: chapter }, {}, '/cover.jpg')).toBe(true)
  expect(usesDefaultAliasThumb({ type: 'shelf' }, { type: 'shelf', thumb: '/a.jpg' }, {}, '/a.jpg')).toBe(false)
})

test.each<[string, object | null]>([
  ['top', null],
  ['az', { defaultFilter: 'az' }],
  ['live', { defaultFilter: 'az', filterTypes: ['live', 'top'] }],
  ['top', { filterTypes: [] }],
])('the default filter of a chapter is "%s" with the settings %j', (filter, library_settings) => {
  expect(getDefaultFilter({ library_settings })).toBe(filter)
})

const visible = (level?: string, circle?: string, ...roles: string[]) => ({ currentViewPermissions: { level, circle, roles } })
const inGroup = (protectionLevel: string) => ({ reference: { groupSource: { settings: { protectionLevel } } } })

test.each([
  [undefined, {}],
  ['Public', { ...visible('public', 'River'), ...inGroup('private') }],
  ['Unpublished', { ...visible('secret', 'River'), ...inGroup('secret') }],
  ['Secret', { ...visible('secret', 'River'), ...inGroup('private') }],
  ['Members in River', visible('private', 'River')],
  ['Members in River', visible('private', 'River', 'admin', 'view')],
  ['Admins in River', visible('private', 'River', 'admin')],
  ['Some members in River', visible('private', 'River', 'admin', 'baker')],
  ['Everyone who can see your profile', visible('private')],
])('the visibility is described as "%s" for a card with %j', (readers, card) => {
  expect(getVisibilityRefSetting(card as never, t)).toBe(readers)
})

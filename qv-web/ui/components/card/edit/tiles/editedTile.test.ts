import { expect, test } from 'vitest'
import { usesDefaultAliasThumb } from '../../aliases/aliasThumbs'
import {
  createExternalTile,
  deleteAliasItem,
  type EditedTile,
  getEditedTileDisplay,
  getGeneratorTile,
  getTileOf,
  isValidTile,
  updateAliasItem,
} from './editedTile'

test.each([
  ['Bells', 'https://example.org/bells', { title: 'Bells', url: 'example.org/bells' }],
  ['', ' http://example.org ', { title: 'http://example.org', url: 'example.org' }],
  ['Old', 'https://example.org/web/http://example.com', { title: 'Old', url: 'example.org/web/http://example.com' }],
  ['', 'x'.repeat(600), { title: 'x'.repeat(100), url: 'x'.repeat(600) }],
  ['Half', 'https://', { title: 'Half', url: 'https://' }],
  ['Nowhere', '  ', undefined],
])('createExternalTile with the label "%s" and the URL "%s" returns %j', (label, url, tile) => {
  const created = createExternalTile(label, url)
  expect(created && { title: created.title, url: created.url }).toEqual(tile)
})

test.each([
  ['', true],
  ['example.org/bells?at=9', true],
  ['mailto:bells@example.org', true],
  ['the old tower', false],
  ['https://', false],
  ['javascript:alert(1)', false],
])('isValidTile accepts a link to "%s": %s', (url, isValid) => expect(isValidTile({ type: 'alias_external_link', url })).toBe(isValid))

test('a tile for a search result takes over its URL, title and picture', () => {
  const group = { __typename: 'Group', _id: 'g', profile: { full_name: 'Founders', coverPhoto: '/bell.jpg' } }
  expect(getTileOf(group)).toMatchObject({ url: 'g', type: 'alias_group', title: 'Founders', thumb: '/bell.jpg' })
  const book = { __typename: 'ContentCard', _id: 'b', type: 'book', url: 'bells', title: 'Bells', media: { thumb: '/book.jpg' } }
  expect(getTileOf(book)).toMatchObject({ url: 'bells', type: 'book', title: 'Bells', thumb: '/book.jpg' })
  expect(getGeneratorTile('t', 'Choir')).toMatchObject({
    url: 'custom:creategroup:{"initialGeneratorAnswers":{"templateId":"t"}}',
    title: 'Create Choir',
  })
})

test.each([
  [true, {}],
  [false, { thumb: '/bell.jpg' }],
])('usesDefaultAliasThumb is %s for a group without a picture, whose tile has %j', (isDefault, changes) => {
  const group = { profile: { coverPhoto: null } }
  const tile: EditedTile = { __typename: 'GroupAliasHandle', type: 'alias_group', url: 'g', title: 'Founders', group, ...changes }
  expect(usesDefaultAliasThumb(tile, tile, {}, getEditedTileDisplay(tile).ownPicture)).toBe(isDefault)
})

test('deleting a link tile also deletes its duplicates, except for external links, which are edited and deleted one by one', () => {
  const external = (url: string): EditedTile => ({ url, type: 'alias_external_link' })
  const [first, second] = [external('a.org'), external('a.org')]
  expect(updateAliasItem([first, second], second, { url: 'a.org/b' })).toEqual([first, external('a.org/b')])
  expect(deleteAliasItem([first, second], second)).toEqual([first])
  const [book, again]: EditedTile[] = [
    { url: 'bells', type: 'book' },
    { url: 'bells', type: 'book' },
  ]
  expect(deleteAliasItem([book, again, first], again)).toEqual([first])
})

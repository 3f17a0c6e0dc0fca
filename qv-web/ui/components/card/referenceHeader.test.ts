import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { getDisplayReferenceTypes, getReferenceHeaderItems, getReferenceLine, getReferenceLink } from './referenceHeader'

const t = ((_key: string, english: string) => english) as TFunction
const group = { _id: 'river', profile: { full_name: 'River Commons' } }
const chapter = (changes: object = {}) => ({ title: 'Spring', url: 'spring', ...changes })
const place = (changes: object = {}) => ({
  chapterSource: chapter(),
  bookSource: { title: 'News', url: 'news' },
  shelfSource: { url: 'river' },
  groupSource: group,
  ...changes,
})
const shows = (...displayReference: string[]) => ({ library_settings: { displayReference } })

function lineOf(reference: object | null, card: object = {}) {
  const source = cardFixture({ library_settings: null, ...card, reference })
  const items = getReferenceHeaderItems(t, source, getDisplayReferenceTypes(source))
  return items?.map(({ preposition, value }) => [preposition, value].filter(Boolean).join(' ')).join(' ')
}

test.each<[string | undefined, object | null, object?]>([
  ['Spring in River Commons', place()],
  ['Spring in News', place({ chapterSource: chapter(shows('book', 'chapter')) })],
  ['River Commons', place({ chapterSource: chapter(shows('group')) })],
  ['Spring', place({ chapterSource: chapter(shows('group')) }), shows('chapter')],
  ['Spring in River Commons', place({ chapterSource: chapter({ subtype: 'DISTINCT_EVENTS', ...shows('shelf') }) })],
  ['Announcement from River Commons', place(), { title: 'ANNOUNCEMENT' }],
  ["Noor Bakker's feed", place({ chapterSource: chapter({ title: 'Noor Userfeed' }) })],
  ['', place({ chapterSource: chapter(shows('shelf')) })],
  [undefined, null],
  [undefined, { href: '/c/1' }],
])('the reference line of a card is "%s"', (line, reference, card) => {
  expect(lineOf(reference, card)).toBe(line)
})

test.each([
  [{ type: 'text' }, ['Spring', 'River Commons']],
  [{ type: 'event' }, ['River Commons', 'Spring']],
  [{ type: 'group', aliases: [{ __typename: 'GroupAliasHandle', group: { subtype: 'event' } }] }, ['River Commons', 'Spring']],
])('only the reference line of an event starts with the group: %#', (changes, names) => {
  const card = cardFixture({ library_settings: null, reference: place(), ...changes })
  expect(getReferenceLine(t, card, getDisplayReferenceTypes(card)).map(({ value }) => value)).toEqual(names)
})

test('every level of a reference has the right link', () => {
  const { reference, author } = cardFixture({ reference: place() })
  const linkTo = (type: 'book' | 'chapter' | 'group' | 'user' | 'library') => getReferenceLink(reference!, author, type)
  expect(linkTo('book')).toBe('/s/river/news/spring')
  expect(linkTo('chapter')).toBe('/s/river/news/spring')
  expect(linkTo('group')).toBe('/g/river')
  expect(linkTo('user')).toBe('/u/noor')
  expect(linkTo('library')).toBe('#')
  const resource = cardFixture({ reference: place({ isResource: true, href: '/c/the-post-itself' }) }).reference!
  expect(getReferenceLink(resource, author, 'chapter')).toBe('/c/spring')
})

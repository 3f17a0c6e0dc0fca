import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { getDisplayReferenceTypes, getReferenceHeaderItems, getReferenceLine, getReferenceLink } from './cardReference'

const t = ((_key: string, english: string) => english) as TFunction
const group = { _id: 'river', profile: { full_name: 'River Commons' } }
const chapter = (changes: object = {}) => ({ title: 'Spring', url: 'spring', ...changes })
const location = (changes: object = {}) => ({
  chapterSource: chapter(),
  bookSource: { title: 'News', url: 'news' },
  shelfSource: { url: 'river' },
  groupSource: group,
  ...changes,
})
const displaying = (...displayReference: string[]) => ({ library_settings: { displayReference } })

function lineOf(reference: object | null, card: object = {}) {
  const source = cardFixture({ library_settings: null, ...card, reference })
  const items = getReferenceHeaderItems(t, source, getDisplayReferenceTypes(source))
  return items?.map(({ preposition, value }) => [preposition, value].filter(Boolean).join(' ')).join(' ')
}

test.each<[string, string | undefined, object | null, object?]>([
  ['a post', 'Spring in River Commons', location()],
  ['a card in a chapter that shows its book', 'Spring in News', location({ chapterSource: chapter(displaying('book', 'chapter')) })],
  ['a card in a chapter that shows only the group', 'River Commons', location({ chapterSource: chapter(displaying('group')) })],
  ['a card with its own setting', 'Spring', location({ chapterSource: chapter(displaying('group')) }), displaying('chapter')],
  [
    'a card in an event channel',
    'Spring in River Commons',
    location({ chapterSource: chapter({ subtype: 'DISTINCT_EVENTS', ...displaying('shelf') }) }),
  ],
  ['an announcement', 'Announcement from River Commons', location(), { title: 'ANNOUNCEMENT' }],
  ['a card in a personal feed', "Noor Bakker's feed", location({ chapterSource: chapter({ title: 'Noor Userfeed' }) })],
  ['a card in a chapter that shows only the shelf', '', location({ chapterSource: chapter(displaying('shelf')) })],
  ['a card without a location', undefined, null],
  ['a card whose location is only a link', undefined, { href: '/c/1' }],
])('the line with the location of %s reads "%s"', (_, line, reference, card) => {
  expect(lineOf(reference, card)).toBe(line)
})

test.each([
  [{ type: 'text' }, ['Spring', 'River Commons']],
  [{ type: 'event' }, ['River Commons', 'Spring']],
  [{ type: 'group', aliases: [{ __typename: 'GroupAliasHandle', group: { subtype: 'event' } }] }, ['River Commons', 'Spring']],
])('the line with the location of the card %j names %j in this order', (changes, names) => {
  const card = cardFixture({ library_settings: null, reference: location(), ...changes })
  expect(getReferenceLine(t, card, getDisplayReferenceTypes(card)).map(({ value }) => value)).toEqual(names)
})

test('the line with the location of a card links to its chapter, group or author, but not to its library', () => {
  const { reference, author } = cardFixture({ reference: location() })
  const linkTo = (type: 'book' | 'chapter' | 'group' | 'user' | 'library') => getReferenceLink(reference!, author, type)
  expect(linkTo('book')).toBe('/s/river/news/spring')
  expect(linkTo('chapter')).toBe('/s/river/news/spring')
  expect(linkTo('group')).toBe('/g/river')
  expect(linkTo('user')).toBe('/u/noor')
  expect(linkTo('library')).toBe('#')
  const resource = cardFixture({ reference: location({ isResource: true, href: '/c/the-post-itself' }) }).reference!
  expect(getReferenceLink(resource, author, 'chapter')).toBe('/c/spring')
})

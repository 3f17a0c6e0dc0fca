import type { SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import { getCardLocation, showsAuthor } from './searchRows'
import { getScopeOf } from './searchScope'
import { createSearchActions, DEFAULT_SEARCH_FILTER, NO_SEARCH, type SearchState } from './searchState'
import { getSearchTabs, SEARCH_TYPE_LABELS } from './searchTabs'

const [people] = SEARCH_TYPE_LABELS
const river = getScopeOf({ __typename: 'Group', _id: 'river', profile: { full_name: 'River Commons' } })

/** The search state after some actions. */
function after(act: (actions: ReturnType<typeof createSearchActions>) => void) {
  let state: SearchState = NO_SEARCH
  act(createSearchActions((change) => (state = change(state))))
  return state
}

test('a search that was hidden reopens unchanged, one that was cancelled is empty', () => {
  const search = after((actions) => {
    actions.showSearch()
    actions.setSearchQuery('otter')
    actions.setSearchFilter(people.filter)
    actions.hideSearch()
    actions.showSearch()
  })
  expect(search).toEqual({ query: 'otter', filter: people.filter, isVisible: true })
  expect(after(({ showSearch, resetSearch }) => [showSearch(), resetSearch()])).toBe(NO_SEARCH)
})

test('limiting the search to a group resets the filter', () => {
  const chosen = after(({ setSearchFilter, setCurrentScope }) => [setSearchFilter(people.filter), setCurrentScope(river)])
  expect(chosen).toMatchObject({ currentScope: { title: 'River Commons', scope: { groupId: 'river' } } })
  expect(chosen.filter).toBe(DEFAULT_SEARCH_FILTER)
  const reopened = after(({ setSearchFilter, setCurrentScope, showSearch }) => [
    setCurrentScope(river),
    setSearchFilter(people.filter),
    showSearch(),
  ])
  expect(reopened.filter).toBe(DEFAULT_SEARCH_FILTER)
  const unlimited = after(({ setSearchFilter, setCurrentScope }) => [
    setCurrentScope(river),
    setSearchFilter(people.filter),
    setCurrentScope(),
  ])
  expect(unlimited).toMatchObject({ currentScope: undefined, filter: people.filter })
})

test.each([
  ['group', ['USER', 'GROUP']],
  ['shelf', ['USER', 'GROUP']],
  ['book', []],
  ['chapter', []],
])('a search within a %s has these people and group tabs: %j', (type, expected) => {
  const types = getSearchTabs({ title: '', type, scope: {} }).flatMap(({ filter }): SearchType[] =>
    filter.length === 1 ? [...filter] : [],
  )
  expect(types.filter((tab) => tab === 'USER' || tab === 'GROUP')).toEqual(expected)
})

type Card = Parameters<typeof getCardLocation>[0]
const card = (values: object) => values as Card
const chapterSource = { title: 'Notes', reference: { href: '/s/river/water/notes' } }

test.each([
  ['a post', { title: 'Water', to: '/s/river/water/notes' }, { chapterSource, bookSource: { title: 'Water' } }],
  [
    'a post of a group',
    { title: 'Rowers', to: '/s/river/water/notes' },
    { chapterSource, bookSource: { title: 'Channels' }, groupSource: { profile: { full_name: 'Rowers' } } },
  ],
  ['a post without a channel', undefined, { bookSource: { title: 'Water' } }],
  ['a post outside of books', undefined, { chapterSource }],
  [
    "a post in somebody's own feed",
    undefined,
    { chapterSource, bookSource: { title: 'Feeds' }, shelfSource: { url: 'system-shelf-personal-books' } },
  ],
])('the search result for %s has the location %j', (_title, expected, reference) => {
  expect(getCardLocation(card({ reference: { href: '/c/river', ...reference } }))).toEqual(expected)
})

test.each([
  [true, undefined, true],
  [true, true, true],
  [true, false, false],
  [null, true, false],
])('with displaySocialHeaders %s on the card and %s on its chapter, search results show the author: %s', (own, ofChapter, expected) => {
  const settings = (displaySocialHeaders: unknown) => ({ library_settings: { displaySocialHeaders } })
  expect(showsAuthor(card({ ...settings(own), reference: { chapterSource: settings(ofChapter) } }))).toBe(expected)
})

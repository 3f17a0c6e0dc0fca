import { ArchiveCard, BookmarkCard, CreateCard, UpdateCard, UpdateTagsOnCard } from 'qv-core/graphql/card/generated/mutations'
import {
  CardToEdit,
  GetChapterChildren,
  GetRandomEngagementCardSampling,
  GetTemplatesAvailableToUser,
  ListCards,
  MyBookmarks,
  PaginatedNewsFeed,
} from 'qv-core/graphql/card/generated/queries'
import { AddCardVote } from 'qv-core/graphql/card/generated/voteMutations'
import { CreateTag } from 'qv-core/graphql/tag/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { createPersonalFeed } from '../people/personalFeed'
import { groups, TEMPLATES_URL, users } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup, type TestGroup } from '../testing/testGroup'
import { addCard, copyCard } from './tree'

let village: TestGroup
beforeEach(() => {
  village = openTestGroup()
})

const titles = (page: { results?: { title?: string | null }[] | null } | null | undefined) =>
  page!.results!.map(({ title }) => title).join(' ')

const chapterFeed = async (variables: object, who = 'ben') =>
  (await ask(who, GetChapterChildren, { url: village.chapter.url, limit: 10, ...variables })).paginatedChildrenFromCard!

const vote = (who: string, card: { _id: string }, positive: boolean) =>
  ask(who, AddCardVote, { cardId: card._id, type: 'SENTIMENT', positive })

const event = (title: string, day: string) =>
  addCard({ type: 'event', title, eventOverviewDetails: { dates: [{ startDate: day, endDate: day }] } }, village.chapter)

test.each([
  ['live', 'Beech ash cedar'],
  ['oldestFirst', 'cedar ash Beech'],
  ['az', 'ash Beech cedar'],
  ['top', 'ash Beech cedar'],
  ['ordered', 'Beech ash cedar'],
  ['reverseOrder', 'cedar ash Beech'],
  ['vote', 'Beech cedar'],
  ['archived', 'oak'],
])('a chapter sorts its posts by "%s"', async (sortType, expected) => {
  const [cedar, ash, , oak] = addPosts(village.chapter, 'cedar', 'ash', 'Beech', 'oak')
  addCard({ type: 'chapter', title: 'Further' }, village.chapter)
  await ask('anna', ArchiveCard, { cardUrl: oak.url })
  await vote('ben', ash, true)
  await vote('anna', cedar, false)
  expect(titles(await chapterFeed({ sortType }))).toBe(expected)
})

test('in the sort order "top", posts of equal rank are sorted by date, newest first, also across pages', async () => {
  addPosts(village.chapter, ...'abcdefgh')
  const first = await chapterFeed({ sortType: 'top', limit: 3 })
  const second = await chapterFeed({ sortType: 'top', limit: 5, cursor: first.cursor })
  expect([titles(first), titles(second)]).toEqual(['h g f', 'e d c b a'])
})

test.each([
  ['upcoming', 'soon later'],
  ['past', 'yesterday'],
])('a chapter lists its "%s" events in order', async (sortType, expected) => {
  event('later', '2999-02-01T00:00:00.000Z')
  event('soon', '2999-01-01T00:00:00.000Z')
  event('yesterday', '2020-01-01T00:00:00.000Z')
  addPosts(village.chapter, 'no event')
  expect(titles(await chapterFeed({ sortType }))).toBe(expected)
})

test('a chapter can include the posts of other chapters and posts with a certain tag, and can be filtered by tag', async () => {
  const other = addCard({ type: 'chapter', title: 'Other', author: 'anna' }, village.book)
  const [tagged] = addPosts(addCard({ type: 'chapter', title: 'Third', author: 'anna' }, village.book), 'tagged', 'alone')
  addPosts(other, 'gathered')
  const [own] = addPosts(village.chapter, 'own')
  const { _id } = (await ask('ben', CreateTag, { input: { label: ' #Trees ' } })).createTag!
  await ask('anna', UpdateTagsOnCard, { cardUrl: tagged.url, tags: [_id] })
  await ask('anna', UpdateCard, { cardID: village.chapter._id, cardAggregation: [other.url], tagAggregation: [_id] })
  expect(titles(await chapterFeed({ sortType: 'live' }))).toBe('own gathered tagged')
  expect(titles(await chapterFeed({ sortType: 'live', tags: [_id] }))).toBe('tagged')
  expect((await ask('anna', UpdateTagsOnCard, { cardUrl: own.url, tags: [_id] })).updateTagsOnCard!.tags!.results).toMatchObject([
    { label: 'Trees' },
  ])
  await ask('anna', UpdateTagsOnCard, { cardUrl: village.chapter.url, tags: [_id] })
  const rename = ask('ben', `mutation { updateTag(input: { tagId: "${_id}", label: "Anna is a thief" }) { _id } }`)
  await expect(rename).rejects.toThrow('Others are using this tag')
})

test('the newsfeed contains all posts that a person may see, except those excluded by their type or settings', async () => {
  addPosts(village.chapter, 'open')
  const secret = addCard(
    { type: 'chapter', title: 'Board', library_settings: { protectionLevel: 'secret', accessRoleWhitelist: ['admin'] } },
    village.book,
  )
  addPosts(secret, 'hidden')
  const quiet = addCard({ type: 'chapter', title: 'Quiet', library_settings: { displayInNewsfeed: false } }, village.book)
  const [, loud] = addPosts(quiet, 'quiet', 'loud')
  await ask('anna', UpdateCard, { cardID: loud._id, displayInNewsfeed: true })
  addCard({ type: 'linktile', title: 'tiles' }, village.chapter)
  const archive = addCard({ type: 'book', title: 'Archive', library_settings: { displayInNewsfeed: false } }, village.shelf)
  addPosts(addCard({ type: 'chapter', title: 'Minutes' }, archive), 'minutes')
  const news = async (who?: string, variables = {}) => titles((await ask(who, PaginatedNewsFeed, variables)).paginatedNewsFeed)
  expect(await news('anna')).toBe('loud hidden open')
  expect(await news('cleo', { groupId: village.group._id })).toBe('loud open')
  expect(await news()).toBe('loud open')

  // Only people with full access to a group learn what it subscribes to.
  const library = addCard({ type: 'library', title: 'Elsewhere' })
  addPosts(addCard({ type: 'chapter', title: 'Shelter' }, library), 'followed')
  const groupId = village.group._id
  const { settings } = groups.update(groupId, { settings: { ...village.group.settings, subscriptions: [library.url] } })
  expect(await news('ben', { groupId })).toContain('followed')
  groups.update(groupId, { settings: { ...settings, protectionLevel: 'private' } })
  expect([await news('ben', { groupId }), await news('cleo', { groupId })]).toEqual([expect.stringContaining('followed'), ''])
})

test('a survey appears in the newsfeed if its author chooses so, unless its channel is excluded from newsfeeds', async () => {
  const quiet = addCard(
    { type: 'chapter', title: 'Quiet', library_settings: { displayInNewsfeed: false, allowPostbox: true } },
    village.book,
  )
  const survey = async (chapter: { url: string }, title: string, displayInNewsfeed: boolean) =>
    (await ask('ben', CreateCard, { input: { parentUrl: chapter.url, type: 'survey', title, displayInNewsfeed } })).attachedCard!
  const asked = await survey(village.chapter, 'asked', true)
  await survey(village.chapter, 'kept', false)
  const elsewhere = await survey(quiet, 'elsewhere', true)
  const news = async () => titles((await ask('cleo', PaginatedNewsFeed)).paginatedNewsFeed)
  expect(await news()).toBe('asked')
  await ask('ben', UpdateCard, { cardID: asked._id, displayInNewsfeed: false })
  expect(await news()).toBe('')
  await ask('ben', UpdateCard, { cardID: asked._id, displayInNewsfeed: true })
  expect(await news()).toBe('asked')

  // Authors can only change the setting where it has an effect.
  const canSetNewsfeed = async (url: string | null | undefined) =>
    (await ask('ben', CardToEdit, { url: url! })).cardByUrl!.updateFeatureConstraints!.featuresUserCanEdit!.find(
      (feature) => feature?.field === 'displayInNewsfeed',
    )!.canUpdate
  expect([await canSetNewsfeed(asked.url), await canSetNewsfeed(elsewhere.url)]).toEqual([true, false])
})

test('requesting more random cards never repeats a card, and ends when none is left', async () => {
  addPosts(village.chapter, ...Array.from({ length: 23 }, (_, index) => `post-${index}`))
  const seen: string[] = []
  for (const size of [10, 10, 3, 0]) {
    const sample = (await ask('ben', GetRandomEngagementCardSampling, { cardBlacklist: seen })).getRandomEngagementCardSampling!
    expect(sample).toHaveLength(size)
    seen.push(...sample.map(({ _id }) => _id))
  }
  expect(new Set(seen).size).toBe(23)
})

test("card pickers find cards by title and type, a group's channels also by its name, and can leave out cards that contain nothing", async () => {
  const empty = addCard({ type: 'chapter', title: 'Vale', author: 'anna' }, village.book)
  addPosts(village.chapter, 'valley post')
  const found = async (variables: object) => (await ask('ben', ListCards, variables)).listCards!.map(({ title }) => title)
  expect(await found({ searchQuery: 'VAL', types: ['chapter'] })).toEqual([empty.title, 'Valley'])
  expect(await found({ searchQuery: 'val', types: ['chapter'], showEmpty: false })).toEqual(['Valley'])
  expect(await found({ searchQuery: 'val', types: ['text'] })).toEqual(['valley post'])
  expect(await found({ searchQuery: 'hikers', types: ['book'] })).toEqual(['Channels'])

  for (const name of ['anna', 'ben']) createPersonalFeed(users.get(name)!)
  const library = addCard({ type: 'library', title: 'Patterns', url: TEMPLATES_URL, author: 'sue' })
  addCard({ type: 'chapter', title: 'Pattern', author: 'sue' }, addCard({ type: 'shelf', author: 'sue' }, library))
  const offered = await found({ types: ['chapter'] })
  expect(offered.filter((title) => ['anna', 'ben', 'Pattern'].includes(title!))).toEqual(['ben'])
})

test('bookmarks and templates have their own lists', async () => {
  const [post] = addPosts(village.chapter, 'kept', 'other')
  expect((await ask('cleo', BookmarkCard, { cardUrl: post.url })).bookmarkCard!.isBookmarked).toBe(true)
  expect(titles((await ask('cleo', MyBookmarks)).myBookmarks)).toBe('kept')
  await ask('cleo', BookmarkCard, { cardUrl: post.url, remove: true })
  expect(titles((await ask('cleo', MyBookmarks)).myBookmarks)).toBe('')

  copyCard(village.book, village.shelf, { isCopied: () => true, changes: { isTemplate: true, title: 'Pattern' } })
  expect(titles((await ask('ben', GetTemplatesAvailableToUser)).getTemplatesAvailableToUser)).toBe('Pattern')
  expect(titles((await ask('ben', GetTemplatesAvailableToUser, { type: 'chapter' })).getTemplatesAvailableToUser)).toBe('')
})

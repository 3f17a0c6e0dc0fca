import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { pictureOfChapter } from '../shelf/libraryCards'
import { orderFeed, rankPosts } from './feedOrder'
import { getPathAfterDeletion } from './pathAfterDeletion'
import { isGoingDown } from './useScrollHider'

it('puts a new post where its order wants it, and leaves a rating to the server', () => {
  const cards = [
    { title: 'b', rankOrder: 1 },
    { title: 'a', rankOrder: 3 },
  ]
  const titles = (sortType: FilterType) => orderFeed(cards, sortType).map(({ title }) => title)
  expect([FilterType.Ordered, FilterType.Az, FilterType.Top].map(titles)).toEqual([
    ['a', 'b'],
    ['a', 'b'],
    ['b', 'a'],
  ])
})

it('counts what has no row on the leaderboard', () => {
  const cards = ['text', 'header', 'image', 'postbox', 'text'].map((type) => ({ type }))
  expect(rankPosts(cards).map(({ rank }) => rank)).toEqual([1, 3, 5])
})

it('shows a chapter by its own picture, or that of its book', () => {
  const [chapter, book] = [{ media: { icon: '/worm.png' } }, { media: { thumb: '/soil.png' } }]
  expect([pictureOfChapter(chapter, book), pictureOfChapter({}, book), pictureOfChapter({}, {})]).toEqual([
    '/worm.png',
    '/soil.png',
    undefined,
  ])
})

it('leads from a deleted chapter to the next one, from the last to the one before', () => {
  const chapters = ['a', 'b', 'c'].map((_id) => ({ _id, reference: { href: `/${_id}` } }))
  expect(chapters.map((chapter) => getPathAfterDeletion(chapters, chapter))).toEqual(['/b', '/c', '/b'])
  expect(getPathAfterDeletion([chapters[0]], chapters[0])).toBeUndefined()
})

it.each([
  ['down', { top: 300, height: 2000 }, true],
  ['up', { top: 100, height: 2000 }, false],
  ['down, while posts come in at the end', { top: 300, height: 3000 }, true],
  ['nowhere, while posts come in above', { top: 1200, height: 3000 }, false],
])('sees that the reader goes %s', (_, scroll, isDown) => {
  expect(isGoingDown({ top: 200, height: 2000 }, scroll)).toBe(isDown)
})

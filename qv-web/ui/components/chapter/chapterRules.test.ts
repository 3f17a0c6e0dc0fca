import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { pictureOfChapter } from '../shelf/libraryCards'
import { orderFeed, rankPosts } from './feedOrder'
import { getPathAfterDeletion } from './pathAfterDeletion'
import { isGoingDown } from './useScrollHider'

it('new posts are sorted on the client, except in orders that depend on ratings', () => {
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

it('cards that are left out of the leaderboard still take up a rank', () => {
  const cards = ['text', 'header', 'image', 'postbox', 'text'].map((type) => ({ type }))
  expect(rankPosts(cards).map(({ rank }) => rank)).toEqual([1, 3, 5])
})

it('a chapter shows its own picture or else that of its book', () => {
  const [chapter, book] = [{ media: { icon: '/worm.png' } }, { media: { thumb: '/soil.png' } }]
  expect([pictureOfChapter(chapter, book), pictureOfChapter({}, book), pictureOfChapter({}, {})]).toEqual([
    '/worm.png',
    '/soil.png',
    undefined,
  ])
})

it('after a chapter is deleted, the next one opens, or the previous one if it was the last', () => {
  const chapters = ['a', 'b', 'c'].map((_id) => ({ _id, reference: { href: `/${_id}` } }))
  expect(chapters.map((chapter) => getPathAfterDeletion(chapters, chapter))).toEqual(['/b', '/c', '/b'])
  expect(getPathAfterDeletion([chapters[0]], chapters[0])).toBeUndefined()
})

it.each([
  [true, 'down', { top: 300, height: 2000 }],
  [false, 'up', { top: 100, height: 2000 }],
  [true, 'down while posts load at the end', { top: 300, height: 3000 }],
  [false, 'nowhere while posts load above', { top: 1200, height: 3000 }],
])('isGoingDown is %s when the user scrolls %s', (isDown, _, scroll) => {
  expect(isGoingDown({ top: 200, height: 2000 }, scroll)).toBe(isDown)
})

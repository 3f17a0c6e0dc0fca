import { expect, test } from 'vitest'
import { rankedChapters, readPageLimit, visibleChapters } from './visibleChapters'

const chapters = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

test.each([
  { count: 3, page: 0, limit: 4, shown: [1, 2, 3], arrows: '' },
  { count: 4, page: 0, limit: 4, shown: [1, 2, 3, 4], arrows: '' },
  { count: 6, page: 0, limit: 4, shown: [1, 2, 3, 4], arrows: '>' },
  { count: 6, page: 1, limit: 4, shown: [2, 3, 4, 5], arrows: '<>' },
  { count: 6, page: 2, limit: 4, shown: [3, 4, 5, 6], arrows: '<' },
  { count: 10, page: 1, limit: 6, shown: [2, 3, 4, 5, 6, 7], arrows: '<>' },
  // Two chapters were removed while the last page was shown.
  { count: 4, page: 2, limit: 4, shown: [1, 2, 3, 4], arrows: '' },
])('page $page of the big screen shows the chapters $shown of $count', ({ count, page, limit, shown, arrows }) => {
  const window = visibleChapters(chapters(count), page, limit)
  expect(window.shown).toEqual(shown)
  expect(`${window.hasBack ? '<' : ''}${window.hasForward ? '>' : ''}`).toBe(arrows)
})

test.each([
  ['a book', { children: chapters(3) }, [2, 3]],
  ['a book of one chapter', { children: chapters(1) }, [1]],
  ["a group's channels", { subtype: 'CHANNELS', children: chapters(3) }, [1, 2, 3]],
])('the big screen of %s with %j shows the chapters %j', (_, book, shown) => expect(rankedChapters(book)).toEqual(shown))

test.each([
  [null, 4],
  ['', 4],
  ['6', 6],
  ['0', 4],
  ['-2', 4],
  ['many', 4],
])('with the limit %j in the URL, the big screen shows %i chapters', (text, limit) => expect(readPageLimit(text)).toBe(limit))

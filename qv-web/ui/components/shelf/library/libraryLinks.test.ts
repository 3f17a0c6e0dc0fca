import { expect, test } from 'vitest'
import { addDashboardChapter, deleteDashboardChapter, externalLink } from './libraryLinks'

const chapter = (_id: string, more = {}) => ({ _id, url: _id, title: _id, ...more })
const summarize = (pins: ReturnType<typeof addDashboardChapter>) => pins.map(({ url, filter }) => `${url}>${filter ?? 'all'}`)

test('pinning a channel replaces the one that was pinned for the same audience', () => {
  const pins = addDashboardChapter(
    addDashboardChapter(addDashboardChapter([], chapter('news'), undefined), chapter('news'), 'bakers'),
    chapter('events'),
    undefined,
  )
  expect(summarize(pins)).toEqual(['news>bakers', 'events>all'])
  // The server stores a missing audience as null.
  expect(summarize(addDashboardChapter([{ url: 'old', filter: null }], chapter('new'), undefined))).toEqual(['new>all'])
})

test('unpinning a channel for everybody unpins it for all roles, but not the reverse', () => {
  const pins = addDashboardChapter(addDashboardChapter([], chapter('news'), undefined), chapter('news'), 'bakers')
  expect(summarize(deleteDashboardChapter(pins, 'news', 'bakers'))).toEqual(['news>all'])
  expect(deleteDashboardChapter(pins, 'news', undefined)).toEqual([])
})

test.each([
  [{ body: 'Weekly' }, 'news: Weekly'],
  [{ description: 'Everything that happened in the town' }, 'news: Everything that happened in th'],
  [{}, 'news'],
])('a channel with %j gets the pin name "%s"', (more, name) =>
  expect(addDashboardChapter([], chapter('news', more), undefined)[0].name).toBe(name),
)

test.each([
  ['https://docs.example/a', '//docs.example/a'],
  ['http://docs.example', '//docs.example'],
  ['docs.example', '//docs.example'],
])('a link to %s is saved as %s', (address, url) => expect(externalLink(address, 'Docs')).toEqual({ name: 'Docs', url, id: `Docs-${url}` }))

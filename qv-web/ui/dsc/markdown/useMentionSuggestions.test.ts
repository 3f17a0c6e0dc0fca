import { expect, test, vi } from 'vitest'
import { filterParticipants } from './useMentionSuggestions'
import { youTube } from './YouTubeEmbed'

vi.mock('qv-core/graphql/user/generated/queries', () => ({}))

const people = ['Joanne', 'ANNA', 'Tom'].map((display) => ({ id: display, key: display, display }))

test.each([
  ['ann', ['Joanne', 'ANNA']],
  [' (.*) ', ['Joanne', 'ANNA', 'Tom']],
  ['x', []],
])('a search for "%s" finds %s', (search, names) => {
  expect(filterParticipants(people, search).map(({ display }) => display)).toEqual(names)
})

test.each([
  ['https://youtu.be/abcdefghijk', 'abcdefghijk'],
  ['https://www.youtube.com/watch?v=a-cdefgh_jk', 'a-cdefgh_jk'],
  ['https://youtu.be/abcdefghijk?t=10', undefined],
  ['https://a.org/abcdefghijk', undefined],
])('%s shows the video %s', (url, id) => {
  expect(youTube.matcher(url)?.[1]).toBe(id)
})

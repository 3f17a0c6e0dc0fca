import { expect, test } from 'vitest'
import { youTube } from './YouTubeEmbed'

test.each([
  ['https://youtu.be/abcdefghijk', 'abcdefghijk'],
  ['https://www.youtube.com/watch?v=a-cdefgh_jk', 'a-cdefgh_jk'],
  ['https://youtu.be/abcdefghijk?t=10', undefined],
  ['https://a.org/abcdefghijk', undefined],
])('the URL %s embeds the video %s', (url, id) => {
  expect(youTube.matcher(url)?.[1]).toBe(id)
})

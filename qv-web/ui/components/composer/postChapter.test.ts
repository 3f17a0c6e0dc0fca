import { expect, it } from 'vitest'
import { isPostAnonymous, type PostChapter } from './postChapter'

const chapter = (displaySocialHeaders?: boolean | null): PostChapter => ({ _id: '1', library_settings: { displaySocialHeaders } })

it.each<[string, boolean, PostChapter | null, boolean | undefined]>([
  ['shows authors', false, chapter(true), false],
  ['hides authors', true, chapter(false), true],
  ['has no setting for authors', true, chapter(), true],
  ['has no settings', true, { _id: '1', library_settings: null }, undefined],
  ["lets authors choose, when the author hasn't chosen", false, chapter(null), undefined],
  ['lets authors choose, when the author hides their name', true, chapter(null), false],
  ['lets authors choose, when the author shows their name', false, chapter(null), true],
])('in a chapter that %s, a post is anonymous: %s', (_, isAnonymous, postChapter, showsAuthor) =>
  expect(isPostAnonymous(postChapter, showsAuthor)).toBe(isAnonymous),
)

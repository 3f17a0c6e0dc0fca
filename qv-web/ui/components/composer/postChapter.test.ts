import { expect, it } from 'vitest'
import { isPostAnonymous, type PostChapter } from './postChapter'

const chapter = (displaySocialHeaders?: boolean | null): PostChapter => ({ _id: '1', library_settings: { displaySocialHeaders } })

it.each<[string, PostChapter | null, boolean | undefined, boolean]>([
  ['shows authors', chapter(true), false, false],
  ['hides authors', chapter(false), true, true],
  ['has no setting for authors', chapter(), true, true],
  ['has no settings', { _id: '1', library_settings: null }, undefined, true],
  ["lets authors choose, and this one hasn't chosen", chapter(null), undefined, false],
  ['lets authors choose, and this one hides their name', chapter(null), false, true],
  ['lets authors choose, and this one shows their name', chapter(null), true, false],
])('whether a post is anonymous in a chapter that %s: %#', (_, place, showsAuthor, isAnonymous) =>
  expect(isPostAnonymous(place, showsAuthor)).toBe(isAnonymous),
)

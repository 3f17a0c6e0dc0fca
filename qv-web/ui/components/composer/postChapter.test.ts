import { expect, it } from 'vitest'
import { isPostAnonymous, type PostChapter } from './postChapter'

const chapter = (displaySocialHeaders?: boolean | null): PostChapter => ({ _id: '1', library_settings: { displaySocialHeaders } })

it.each<[string, PostChapter | null, boolean | undefined, boolean]>([
  ['shows authors', chapter(true), false, false],
  ['hides them', chapter(false), true, true],
  ['says nothing of them', chapter(), true, true],
  ['has no settings', { _id: '1', library_settings: null }, undefined, true],
  ['leaves it to them, and he has chosen nothing', chapter(null), undefined, false],
  ['leaves it to them, and he hides', chapter(null), false, true],
  ['leaves it to them, and he is shown', chapter(null), true, false],
])('a chapter that %s: %#', (_, place, showsAuthor, isAnonymous) => expect(isPostAnonymous(place, showsAuthor)).toBe(isAnonymous))

import { expect, test } from 'vitest'
import { heroLook, isLockedAvatar, isLockedSkinTone, parseAvatar } from './heroes'

const DEFAULT_LOOK = { avatar: 'speedy', skinTone: '#C36A3B' }

test.each([
  [
    { avatar: 'bat', skinTone: '#009CDB', hairColor: null },
    { avatar: 'bat', skinTone: '#009CDB' },
  ],
  [{ avatar: 'bat' }, { avatar: 'bat', skinTone: '#C36A3B' }],
  [{ avatar: 'bat', skinTone: null }, DEFAULT_LOOK],
  [{ avatar: 'bat', skinTone: '#123456' }, DEFAULT_LOOK],
  [{ avatar: 'constructor', skinTone: '#009CDB' }, DEFAULT_LOOK],
  [undefined, DEFAULT_LOOK],
])('parseAvatar turns the stored look %o into %o', (stored, look) => {
  expect(parseAvatar(stored)).toEqual(look)
})

test('a new player can get a random character, but none that has to be unlocked', () => {
  const { avatar, skinTone } = parseAvatar(null, true)
  expect(isLockedAvatar(avatar)).toBe(false)
  expect(skinTone).toBe('#C36A3B')
  expect(heroLook({ profile: {} })).toEqual({ avatar: 'speedy', skinTone: '#F8BC93' })
})

test('three characters and five skin tones are available from the start', () => {
  expect(['speedy', 'bat', 'wonder', 'avatar1', 'avatar24'].map(isLockedAvatar)).toEqual([false, false, false, true, true])
  expect(['#4C9176', '#9E5CA0', '#FFFFFF'].map(isLockedSkinTone)).toEqual([false, true, true])
})

import { expect, it } from 'vitest'
import { toSearchText } from './searchText'

it.each([
  ['Søren Łukasz', 'soren lukasz'],
  ['Weiße Straße', 'weisse strasse'],
  ['Jean-Luc O’Neill', "jean luc o'neill"],
  ['Zoë İpek', 'ZOE IPEK'],
  ['東京都に住む', '東 京 都 に 住 む'],
  ['バス', 'バ ス'],
  ['한국', '한국'],
  ['ﬁne ＡＢＣ', 'fine abc'],
  [null, '…'],
])('the text "%s" is found by typing "%s"', (name, typed) => expect(toSearchText(name)).toBe(toSearchText(typed)))

it('a search distinguishes kana with and without voicing marks', () => expect(toSearchText('バス')).not.toBe(toSearchText('ハス')))

import { describe, expect, it } from 'vitest'
import {
  CUSTOM_LINK_TOKEN_REGEX,
  EMAIL_FIND_REGEX,
  EMAIL_REGEX,
  MEDIA_LINK_PATTERNS,
  matchAll,
  PASSWORD_REGEX,
  USERNAME_CHARS_REGEX,
  USERNAME_REGEX,
  ZIP_CODE_REGEX,
} from '../rules/patterns'
import { camelCase, capitalizeWords, slugify, stripSpecialChars, titleCase, toDisplayValues, truncate } from './text'
import { URL_REGEX } from './urlPattern'

describe('finding URLs', () => {
  it.each([
    ['Look at example.com.', ['example.com']],
    ['See https://example.org/wiki/Sea_(ship), please', ['https://example.org/wiki/Sea_(ship)']],
    ['HTTPS://EXAMPLE.ORG/A and Example.COM', ['HTTPS://EXAMPLE.ORG/A', 'Example.COM']],
    ['example.com/a (or example.com/b/c?d=e!)', ['example.com/a', 'example.com/b/c?d=e']],
    ['Write to ada.com@example.org or ben@mail.example.org.', []],
    ['The end. Another sentence', []],
    ['http://localhost:3000/x “quoted example.com/y”', ['http://localhost:3000/x', 'example.com/y']],
  ])('"%s" contains the URLs %j', (text, found) => {
    expect(text.match(URL_REGEX) ?? []).toEqual(found)
  })

  it('patterns can be shared between calls, and stay fast on long texts', () => {
    expect([1, 2, 3].map(() => URL_REGEX.test('example.com'))).toEqual([true, true, true])
    expect([1, 2].map(() => MEDIA_LINK_PATTERNS.image.test('a.png?x'))).toEqual([true, true])
    for (const piece of ['a', 'a.', 'a-', 'http:/(', 'http://a((', '.com/(', 'x@', 'png?'])
      for (const pattern of [URL_REGEX, EMAIL_FIND_REGEX, MEDIA_LINK_PATTERNS.image]) `${piece.repeat(50_000)} `.match(pattern)
  })
})

const ACCEPTED: Array<[string, RegExp, string[], string[]]> = [
  ['passwords', PASSWORD_REGEX, ['abcdef1!', '12345678_'], ['abcdefg1', 'abcdefg!', 'abcd1!x', 'abcd ef1!', 'abcdef1!\\', 'abcdéf1!']],
  ['usernames', USERNAME_REGEX, ['ab_', 'x'.repeat(75)], ['ab', 'a b', 'x'.repeat(76)]],
  ['usernames being typed', USERNAME_CHARS_REGEX, ['', 'a'], ['é', 'x'.repeat(76)]],
  ['zip codes', ZIP_CODE_REGEX, ['12345', '12345-6789', '12345 6789'], ['1234', '12345-678']],
  ['email addresses', EMAIL_REGEX, ['a.b+c@d-e.org', '"a b"@c.de', 'a@[1.2.3.999]'], ['a@b', 'a..b@c.de', 'a b@c.de', 'a@b.c', '<a@b.cd>']],
]
it.each(ACCEPTED)('only valid %s are accepted', (_name, pattern, right, wrong) => {
  expect([...right, ...wrong].filter((text) => pattern.test(text))).toEqual(right)
})

it('the patterns find email addresses, link parts and video ids', () => {
  expect(matchAll('ada@x.org, ben+1@mail.y.org.', EMAIL_FIND_REGEX, 0)).toEqual(['ada@x.org', 'ben+1@mail.y.org'])
  expect('card:{"a":{}} x'.match(CUSTOM_LINK_TOKEN_REGEX)).toEqual(['card:', '{"a":{}}'])
  const links = [
    'https://youtu.be/abcdefghijk?t=1',
    'https://www.youtube.com/watch?v=abcdefghijk&t=1',
    'https://youtube.com/embed/abcdefghijk',
    'https://youtube.com/shorts/abcdefghijk?si=1',
    'https://www.youtube.com/watch?app=desktop&v=abcdefghijk',
  ]
  expect(links.map((link) => link.match(MEDIA_LINK_PATTERNS.youtube)?.[7])).toEqual(Array(5).fill('abcdefghijk'))
  expect('https://youtu.be/vwxyz123456?si=1'.match(MEDIA_LINK_PATTERNS.youtube)?.[7]).toBe('vwxyz123456')
  expect('HTTPS://vimeo.com/123/x'.match(MEDIA_LINK_PATTERNS.vimeo)?.[1]).toBe('123')
})

it.each([
  ['Crème Brûlée & Co', 'creme-brulee-and-co'],
  ['  Hello \n World  ', 'hello-world'],
  ['x'.repeat(100), 'x'.repeat(65)],
])('slugify makes a different URL slug from "%s" each time', (name, slug) => {
  const made = slugify(name)
  expect(made.slice(0, -10)).toBe(slug)
  expect(made).toMatch(USERNAME_REGEX)
  expect(slugify(name)).not.toBe(made)
})

it('the text functions change case, remove special characters and truncate', () => {
  expect(['first_name', 'firstName', null].map(titleCase)).toEqual(['First Name', 'First Name', ''])
  expect(['Hello world', 'some-Text here'].map(camelCase)).toEqual(['helloWorld', 'some-TextHere'])
  expect(capitalizeWords('ada  of lovelace')).toBe('Ada  Of Lovelace')
  expect(stripSpecialChars('a-b, c_d!')).toBe('ab c_d')
  expect([truncate('abcdef', 3), truncate('abcdef', 6), truncate(undefined, 3)]).toEqual(['abc...', 'abcdef', ''])
  expect(toDisplayValues(['red', 'blue'])).toEqual({ red: 'Red', blue: 'Blue' })
})

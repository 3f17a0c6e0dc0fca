import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { getCardRow } from './cardRow'
import { getCardText, getExcerpt } from './cardText'
import { compareVersions, getMajorVersion } from './cardVersion'
import { isCardHidden } from './cardVisibility'
import { getEmbedUrl } from './embedUrl'
import { getDownloadUrl, getPreviewUrl } from './fileUrls'
import { extractLinkHost } from './linkHost'
import { getTileDisplay, type TileAlias } from './tileDisplay'

test('card versions are compared numerically, not alphabetically', () => {
  expect([compareVersions('1.0.10', '1.0.2'), compareVersions('1.0.1', '1.0.2'), compareVersions('1.2.3', '1.2.3')]).toEqual([1, -1, 0])
  expect(() => compareVersions(undefined, '1.0.2')).toThrow('Invalid version strings')
  expect([getMajorVersion('1.0.2'), getMajorVersion('2'), getMajorVersion(null)]).toEqual([1, -1, -1])
})

const ofChapter = (showTitle: boolean | null) => ({ chapterSource: { showTitle } })

test.each<[string | undefined, object, { showTitle?: boolean | null }?]>([
  ['Alders', {}],
  [undefined, { title: '  ' }],
  [undefined, { type: 'document', vs: '1.0.1' }],
  [undefined, { type: 'document', vs: null }],
  ['Alders', { type: 'document', vs: '1.0.2' }],
  [undefined, { type: 'link', vs: '0.9.0' }],
  [undefined, { showTitle: false }, { showTitle: true }],
  [undefined, {}, { showTitle: false }],
  ['Alders', { reference: ofChapter(false) }, { showTitle: null }],
  [undefined, { reference: ofChapter(false) }, {}],
])('getCardText returns the title %s for %j in a chapter with the settings %j', (title, card, chapterSettings) => {
  expect(getCardText(cardFixture({ title: 'Alders', ...card }), chapterSettings).title).toBe(title)
})

test.each([
  ['text', { title: 'On pipes', body: 'Read this' }],
  ['research', { body: 'Read this' }],
  ['quote', { title: 'On pipes' }],
])('getCardText leaves out what a %s card shows in its body, and returns %j', (type, expected) => {
  expect(getCardText(cardFixture({ type, title: 'On pipes', body: 'Read this' }))).toEqual(expected)
})

const t = ((key: string) => key.split('.').at(-1)) as TFunction

test.each<[string | undefined, object, boolean]>([
  ['CoverPhoto-14.jpg', { type: 'link' }, true],
  ['soil.jpg', { type: 'link', media: { thumb: '/soil.jpg' } }, true],
  // An author without a picture is shown by their initials.
  [undefined, { type: 'text' }, true],
  ['river.jpg', { type: 'text', reference: { groupSource: { profile: { coverPhoto: '/river.jpg' } } } }, false],
  ['CoverPhoto-26.jpg', { type: 'text' }, false],
])("in a list, a card's row shows the picture %s for the card %j (author shown: %s)", (file, card, showsAuthor) => {
  expect(
    getCardRow(cardFixture({ title: 'Alders', media: null, ...card }), showsAuthor, t)
      .picture?.split('/')
      .at(-1),
  ).toBe(file)
})

test.each([
  [
    { title: 'Alders', text: 'They grow' },
    { title: ' Alders', body: 'They grow' },
  ],
  [
    { title: '', text: 'They grow' },
    { title: ' ', body: 'They grow' },
  ],
  [
    { title: '', text: 'image post' },
    { type: 'image', body: ' ' },
  ],
])("in a list, a card's row shows %j for the card %j", (expected, card) => {
  expect(getCardRow(cardFixture(card), true, t)).toMatchObject(expected)
})

test('an excerpt of a long text ends at a paragraph', () => {
  const paragraph = 'The water is low. '.repeat(20).trim()
  expect(getExcerpt(paragraph)).toBe(paragraph)
  const beginning = getExcerpt(`${paragraph}\n\n`.repeat(300))
  expect(beginning.split('\n\n').every((part) => part === paragraph)).toBe(true)
  expect(getExcerpt('x'.repeat(100_000)).length).toBeLessThan(2000)
})

const cart = (groupSource: object | null) => ({ type: 'dynamic', subtype: 'Group Shopping Cart', reference: { groupSource } })
const selling = { subtype: 'event', products: [{}] }
const running = { currentUserIsAdmin: true, currentUserIsDirectAdmin: true }

test.each([
  [false, {}],
  [true, cart(null)],
  [true, cart({ ...selling, products: [] })],
  [false, cart(selling)],
  [true, cart({ ...selling, groupActionsAllowed: ['viewPurchasedProducts'] })],
  [false, cart({ ...selling, ...running, groupActionsAllowed: ['viewPurchasedProducts'] })],
  // Only the cart is hidden, not the card of the group.
  [false, { type: 'group', aliases: [{ __typename: 'GroupAliasHandle', group: selling }] }],
])('isCardHidden is %s for %j', (isHidden, card) => {
  expect(isCardHidden(cardFixture(card))).toBe(isHidden)
})

const file = 'https://cdn.filestackcontent.com/abc'

test.each([
  [file, `${file}?dl=true`, 'https://cdn.filestackcontent.com/preview/abc'],
  ['/files/abc', '/files/abc?dl=true', '/files/abc'],
  ['/images/sea.jpg', '/images/sea.jpg', undefined],
  ['https://example.org/a.pdf', 'https://example.org/a.pdf', 'https://example.org/a.pdf'],
  [
    'https://example.org/?cdn.filestackcontent.com/x',
    'https://example.org/?cdn.filestackcontent.com/x',
    'https://example.org/?cdn.filestackcontent.com/x',
  ],
  ['javascript:alert(1)', undefined, undefined],
])('the file %s is downloaded from %s and previewed at %s', (url, download, preview) => {
  expect(getDownloadUrl(url)).toBe(download)
  expect(getPreviewUrl(url, true)).toBe(preview)
})

test('the document viewer receives the complete, encoded URL', () => {
  expect(getPreviewUrl('https://example.org/a.pdf?x=1&y=2', false)).toMatch(/url=https%3A%2F%2Fexample\.org%2Fa\.pdf%3Fx%3D1%26y%3D2$/)
})

test.each([
  ['https://www.youtube.com/watch?v=abcdefghijk&t=3', 'https://www.youtube.com/embed/abcdefghijk?playsinline=1&v=2'],
  ['https://youtu.be/short', false],
  ['https://vimeo.com/1234', 'https://player.vimeo.com/video/1234?color=ffffff&byline=0&portrait=0'],
  ['https://example.org/film', false],
  [null, false],
])('the embed URL of %s is %s', (url, player) => {
  expect(getEmbedUrl(url)).toBe(player)
})

test.each([
  ['https://www.example.org:80/a', 'www.example.org'],
  ['https://bank.example@evil.example/a', 'bank.example@evil.example'],
  ['https://bank.example:login@evil.example/a', 'bank.example@evil.example'],
  ['münchen.example/a?next=https://b.example', 'xn--mnchen-3ya.example'],
  ['mailto:ada@example.org', 'ada@example.org'],
  ['<https://example.org/a>', 'example.org'],
  ['/a', undefined],
])('the host of %s is %s', (url, host) => {
  expect(extractLinkHost(url)).toBe(host)
})

test('a tile takes its title, link and picture from its target', () => {
  const item = { title: 'Worms', reference: { href: '/s/a/b/worms', coverImage: '/cover.jpg' } }
  const tile = (changes: object) =>
    getTileDisplay({ __typename: 'AliasItem', type: 'chapter', url: 'worms', item, ...changes } as TileAlias)
  expect(tile({})).toMatchObject({ title: 'Worms', to: '/s/a/b/worms', color: undefined, picture: '/cover.jpg' })
  expect(tile({ color: 'https://example.org/a.jpg' }).picture).toBe('https://example.org/a.jpg')
  expect(tile({ color: 'https://example.org/a.jpg', thumb: '/own.jpg' }).picture).toBe('/own.jpg')
  expect(tile({ color: '#123456' }).color).toBe('#123456')
  expect(tile({ type: 'alias_external_link', url: 'https://example.org' }).to).toBe('https://example.org')
})

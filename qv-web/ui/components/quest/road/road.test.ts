import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { getNodeClass, getRoadClass, getRoadStyle } from './roadLook'
import { getNodeDisplayInfo, getNodeLink, type RoadNode, searchResultToAlias, withNode } from './roadNodes'

const cardNode = (type: string, url: string | null, more: object = {}) =>
  ({ title: null, ...more, alias: { __typename: 'AliasItem', type, url, item: { _id: url, type, url, title: 'Its title' } } }) as RoadNode

test('a road without settings is light, and a dark section has the chosen colour as its background', () => {
  expect(getRoadClass(null)).toBe('rainbow-road default-font')
  expect(getRoadStyle(null)).toEqual({
    '--rr-header-color': 'var(--color-grayscale-background)',
    '--rr-header-text-color': 'var(--color-grayscale-body)',
    '--rr-body-color': 'var(--color-grayscale-background)',
    '--rr-body-text-color': 'var(--color-grayscale-body)',
  })
  expect(getRoadStyle({ header: { color: '#000', darkMode: true }, body: { color: '#000' } })).toMatchObject({
    '--rr-header-color': '#000',
    '--rr-header-text-color': 'var(--color-grayscale-background)',
    '--rr-body-text-color': '#000',
  })
  expect(getNodeClass(null)).toBe('rainbow-road-node medium-circle solid-line no-outline')
})

test('a road with an empty picture URL shows the default cover, one with null shows none, and picture URLs are escaped', () => {
  expect(getRoadClass({ header: { image: '' } })).toContain('header-img-set')
  expect(getRoadClass({ header: { image: null } })).not.toContain('header-img-set')
  expect(getRoadStyle({ body: { image: '' } }, 'Aa')['--rr-body-image']).toContain('CoverPhoto')
  expect(getRoadStyle({ body: { image: 'x) red, url(y' } })['--rr-body-image']).toBe('url(x%29%20red,%20url%28y)')
})

test.each([
  ['a survey', '/survey/wind?returnTo=/r/sky', cardNode('survey', 'wind'), undefined],
  ['a creation', '/creation/kite?returnTo=/r/sky&quest=q1', cardNode('creation', 'kite'), 'q1'],
  ['a card without a URL', '/home', cardNode('survey', null), 'q1'],
  ['a card without a page of its own', '/home', cardNode('chapter', 'one'), 'q1'],
])('the link of a stop that leads to %s is %s', (_, link, node, quest) => expect(getNodeLink(node, '/r/sky', quest)).toBe(link))

test('the link of a stop contains the return URL with all its parameters', () =>
  expect(getNodeLink(cardNode('survey', 'wind'), '/quest/sky?a=1&b=2#c')).toBe('/survey/wind?returnTo=/quest/sky%3Fa=1%26b=2%23c'))

test.each([
  [
    { __typename: 'User', _id: '7', profile: { full_name: 'Alma' } },
    { title: 'Alma', url: '7', type: 'alias_user' },
  ],
  [
    { __typename: 'ContentCard', title: 'One', url: 'one', type: 'chapter' },
    { title: 'One', url: 'one', type: 'chapter' },
  ],
  [{ __typename: 'ContentCard', title: 'One', type: 'chapter' }, false],
  [undefined, false],
])('searchResultToAlias turns %o into %o', (result, alias) => expect(searchResultToAlias(result)).toEqual(alias))

test('changing or removing one stop of a road keeps the other stops, except those without a target', () => {
  const nodes = [cardNode('story', null), cardNode('story', 'a'), cardNode('story', 'b', { icon: '/b.png', preOrPost: 'post' })]
  const titles = (list: ReturnType<typeof withNode>) => list.map(({ title, alias }) => title ?? alias?.url)
  expect(titles(withNode(nodes, 1, { title: 'new' }))).toEqual(['new', 'b'])
  expect(titles(withNode(nodes, 1))).toEqual(['b'])
  expect(withNode(nodes, 1)[0]).toMatchObject({ icon: '/b.png', preOrPost: 'post' })
})

test('a stop shows its own title and picture, or else those of its target', () => {
  const t = ((_: string, text: string) => text) as TFunction
  const infoOf = (node: RoadNode) => getNodeDisplayInfo(node, t)
  expect(infoOf(cardNode('story', 'a', { title: 'Mine', icon: '/mine.png' }))).toMatchObject({
    customTitle: 'Mine',
    customPicture: '/mine.png',
  })
  expect(infoOf(cardNode('story', 'a', { title: '', icon: '' }))).toMatchObject({ customTitle: 'Its title' })
  expect(infoOf({ alias: { __typename: 'UserAliasHandle', user: { _id: '7', profile: {} } } } as RoadNode)).toBe(false)
})

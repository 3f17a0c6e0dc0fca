import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { addPictures, isReplacedInText, togglePicture } from './attached/attachedContent'
import { classifyLink, extractLinks, parseTypedUrl } from './attached/linkDetection'
import { buildCardInput, type WrittenPost } from './cardInput'
import { allowsTextOnly, canCreateCardType, getPostTypes, getSingleFormType } from './postTypes'
import { withoutInherited } from './useSimpleNewPost'

const post = (written: Partial<WrittenPost>) => ({ body: 'Look', settings: {}, ...written })
const pictures = (...urls: string[]) =>
  addPictures(
    undefined,
    'attach_image',
    urls.map((url) => ({ url })),
  )

it.each([
  ['only text', {}, { type: 'text' }],
  ['one picture', { attachedContent: pictures('/1') }, { type: 'image', mediaThumb: '/1' }],
  [
    'several pictures',
    { attachedContent: pictures('/1', '/2') },
    {
      type: 'image',
      mediaThumb: '/1',
      aliases: [
        { url: '/1', type: 'alias_image', thumb: '' },
        { url: '/2', type: 'alias_image', thumb: '' },
      ],
    },
  ],
  [
    'a link',
    { attachedContent: { type: 'attach_text', data: { url: 'https://a.org/', title: 'A', description: 'B', image: '/c' } } },
    { type: 'link', link: 'https://a.org/', linkTitle: 'A', description: 'B', mediaThumb: '/c' },
  ],
  [
    'one picture as a story',
    { attachedContent: { ...pictures('/1'), type: 'ATTACH_STORY_CARD' } },
    { type: 'story', mediaThumb: '/1', displayInNewsfeed: false, aliases: [{ url: '/1', type: 'alias_image', thumb: '' }] },
  ],
  [
    'a form that overrides the newsfeed setting',
    { settings: { displayInNewsfeed: false }, attachedContent: { type: 'attach_form', data: { type: 'survey', displayInNewsfeed: true } } },
    { type: 'survey', displayInNewsfeed: true },
  ],
  [
    'a title and text from a form',
    { title: 'Mine', attachedContent: { type: 'attach_form', data: { type: 'blog', title: 'Soup', body: 'Cut the onions.' } } },
    { type: 'blog', title: 'Soup', body: 'Cut the onions.' },
  ],
] satisfies [string, Partial<WrittenPost>, object][])('buildCardInput converts a post with %s', (_title, written, card) => {
  expect(buildCardInput(post(written))).toEqual({ body: 'Look', ...card })
})

it('a new post sends only the settings that differ from those of its chapter', () => {
  const engagementTypes = ['heart' as const]
  const names = { displaySocialHeaders: true }
  const chapter = { _id: '1', library_settings: { ...names, displayInNewsfeed: true, engagementTypes } }
  expect(withoutInherited({ displayInNewsfeed: true, engagementTypes, body: '' }, chapter)).toEqual({ body: '' })
  const changed = { displayInNewsfeed: false, engagementTypes: [], body: '' }
  expect(withoutInherited(changed, chapter)).toEqual(changed)
  const list = { type: 'linktile', defaultViewType: ViewType.Listview }
  expect(withoutInherited(list, { ...chapter, library_settings: { ...names, defaultViewType: ViewType.Listview } })).toEqual(list)
  // Link tiles aren't news by default and ignore the chapter's newsfeed setting.
  expect(withoutInherited({ type: 'linktile', displayInNewsfeed: true }, chapter)).toMatchObject({ displayInNewsfeed: true })
  const anonymous = { _id: '1', library_settings: { displaySocialHeaders: false } }
  expect(withoutInherited({ body: '' }, anonymous)).toEqual({ body: '', displaySocialHeaders: false })
})

it('the pictures of a post are in the order of their selection, and at least one has to stay selected', () => {
  const [one, two] = [{ url: '/1' }, { url: '/2' }]
  let content = pictures('/1', '/2')
  const urls = () => content.data.map(({ url }) => url)
  content = togglePicture(content, one)
  expect(urls()).toEqual(['/2'])
  content = togglePicture(togglePicture(content, two), one)
  expect(urls()).toEqual(['/2', '/1'])
  expect(content.uploaded).toEqual([one, two])
})

it.each([
  ['Write to me@example.org or see example.org/about.', ['example.org/about']],
  ['http://a.com and https://b.de/c?d=1, twice: b.de/c?d=1', ['a.com', 'b.de/c?d=1', 'b.de/c?d=1']],
  ['www.com is none, nor is node.js or e.g. this', []],
  ['<https://a.org/?path=C:\\Users>', ['a.org/?path=C:\\Users']],
])('extractLinks finds the links in "%s"', (text, links) => expect(extractLinks(text)).toEqual(links))

it('a link keeps its preview if its special characters are escaped in the text', () => {
  const text = 'See https://a.org/Mercury\\_(planet)'
  const [link] = extractLinks(text)
  expect(link).toBe('a.org/Mercury_(planet)')
  expect(isReplacedInText({ type: 'attach_text', link, data: { url: '' }, isInText: true }, text)).toBe(false)
})

it.each([
  [' https://www.publico.pt/agenda ', 'https://www.publico.pt/agenda'],
  ['http://intranet/wiki', 'http://intranet/wiki'],
  ['intranet/wiki', 'https://intranet/wiki'],
  ['notes.app', 'https://notes.app'],
  ['10.0.0.7:8080/plan', 'https://10.0.0.7:8080/plan'],
  ['the river plan', undefined],
  ['river', undefined],
  ['mia@example.org', undefined],
  ['javascript://example.org', undefined],
  ['', undefined],
])('parseTypedUrl turns "%s" into %s', (typed, url) => expect(parseTypedUrl(typed)).toBe(url))

it.each([
  ['youtube.com/watch?v=abcdefghijk', ['video', 'link'], 'attach_video'],
  ['https://vimeo.com/12345', ['video', 'link'], 'attach_video'],
  ['youtube.com/watch?v=abcdefghij', ['video', 'link'], 'attach_text'],
  ['youtube.com/watch?v=abcdefghijk', ['link'], 'attach_text'],
  ['a.com/river.png?size=2', ['image', 'link'], 'attach_text'],
  ['a.com/river.png?size=2', ['image'], undefined],
  ['a.com', ['text'], undefined],
])('classifyLink for %s, with the allowed types %s: %s', (link, types, kind) => expect(classifyLink(link, types)).toBe(kind))

it.each([
  [['*'], ['blog', 'event'], true],
  [['*'], ['event'], false],
  [['event'], ['blog'], false],
  [[], null, true],
  [[], [], true],
  [['*'], undefined, false],
])('a user with canCreate %j may post a blog in a chapter with the postTypes %j: %s', (canCreate, allowed, isAllowed) =>
  expect(canCreateCardType('blog', { canCreate }, allowed)).toBe(isAllowed),
)

it.each([
  [['image', 'text'], true],
  [['image', 'event'], false],
  [[], true],
  [null, true],
  [undefined, true],
])('a chapter with the postTypes %j allows posts of text only: %s', (allowed, isAllowed) => expect(allowsTextOnly(allowed)).toBe(isAllowed))

it('optional post types are only offered if the deployment includes them', () => {
  const story = ['text', 'story']
  expect(getPostTypes({ canCreate: ['*'] }, story, [])).toEqual(['text'])
  expect(getPostTypes({ canCreate: ['*'] }, story, ['story'])).toEqual(story)
  expect(getPostTypes(null, null, ['story'])).not.toContain('platform')
  expect(getPostTypes({ type: 'child' }, null, ['story'])).toEqual(['image', 'text'])
})

it.each([
  [['blog'], 'blog'],
  [['pledge'], 'pledge'],
  [['blog', 'pledge'], undefined],
  [['text'], undefined],
  [null, undefined],
])('in a chapter with the postTypes %j, the form that opens immediately is %s', (allowed, type) => {
  expect(getSingleFormType(allowed)).toBe(type)
})

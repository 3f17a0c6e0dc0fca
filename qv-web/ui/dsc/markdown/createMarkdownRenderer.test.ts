import { expect, test, vi } from 'vitest'
import { createMarkdownRenderer } from './createMarkdownRenderer'

vi.mock('qv-core/config/appConfig', () => ({ APP_CONFIG: { public: { root_url: 'quorvane.test', domainBranding: {} } } }))
// Sanitizing needs a real browser, so it is covered by browser tests.
vi.mock('./sanitizeHtml', () => ({ sanitizeHtml: (html: string) => html }))
vi.mock('../image/defaultImages', () => ({ getDefaultCoverImage: () => '/cover.jpg' }))

const { render } = createMarkdownRenderer({ t: (key) => `[${key}]` })

test.each([
  [
    'text styles',
    '**a** __b__ ==c== ~~d~~ !!e!!',
    '<p><strong>a</strong> <u>b</u> <mark>c</mark> <s>d</s> <span class="template-placeholder">e</span></p>',
  ],
  ['breaks and blank paragraphs', 'a \\n b\n\n\nc\n\n\n', '<p>a<br>b</p>\n<p></p>\n<p>c</p>'],
  ['escaped characters', 'C:\\\\new\\\\notes \\<b> x==1 && y==2', '<p>C:\\new\\notes &lt;b&gt; x==1 &amp;&amp; y==2</p>'],
  ['a mention', '[@Ann](qv:userMention:7)', '<p><a class="mention-link" href="/u/7" target="_blank">@Ann</a></p>'],
  [
    'a mention of everyone',
    '[@All](qv:userMention:MENTION_ALL)',
    '<p><a class="mention-link no-pointer-event" href="/u/MENTION_ALL" target="_blank">@All</a></p>',
  ],
  ['an external link', '[a](https://a.b/c "d")', '<p><a href="https://a.b/c" title="d" target="_blank">a</a></p>'],
  ['a link without a scheme', '[a](a.b/c)', '<p><a href="https://a.b/c" target="_blank">a</a></p>'],
  ['a link to an anchor on the page', '[a](#part) [b](tel:123)', '<p><a href="#part">a</a> <a href="tel:123">b</a></p>'],
  ['a link to our own pages', '[a](https://www.quorvane.test/g/1?a=1#b)', '<p><a href="/g/1?a=1#b" data-window="_self">a</a></p>'],
  ['a link to the home page', '[a](https://quorvane.test)', '<p><a href="/" data-window="_self">a</a></p>'],
  [
    'an external link whose query contains our domain',
    '[a](https://evil.test/?quorvane.test//b)',
    '<p><a href="https://evil.test/?quorvane.test//b" target="_blank">a</a></p>',
  ],
  [
    'URLs and email addresses as links',
    'www.a.org a@b.org a.org http://a.b/~c_d*e',
    '<p><a href="http://www.a.org" target="_blank">www.a.org</a> <a href="mailto:a@b.org">a@b.org</a> a.org <a href="http://a.b/~c_d*e" target="_blank">http://a.b/~c_d*e</a></p>',
  ],
  ['a smiley', ':!:', null],
  ['a photo in a limited width', '![a](/files/1/b.jpg)', '<p><img src="/files/1/b.jpg?width=1200&amp;quality=75" alt="a"></p>'],
  ['a translated text', '[tr:a.b] [tr:a1]', '<p>[common:a.b] [tr:a1]</p>'],
])('renders %s', (_name, text, html) => {
  if (html === null) expect(render(text)).toMatch(/^<p><img src="data:image\/svg[^"]+" alt="" width="20" height="20"><\/p>\n$/)
  else expect(render(text).trim()).toBe(html)
})

test('the link for a group code ends at its own bracket, even if more brackets follow in the line', () => {
  expect(render('[qv:OAK:The Oaks] and [more]')).toMatch(/href="\/signup-group\/OAK".*Join Group The Oaks<.*<\/a> and \[more\]/)
})

test("in the phone app external links open in the device's browser, internal ones in the app", () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  const native = createMarkdownRenderer().render('[a](https://a.b/c) [b](https://quorvane.test/g/1)')
  vi.unstubAllGlobals()
  expect(native.trim()).toBe(
    '<p><a href="https://a.b/c" target="_system" data-window="_system">a</a> <a href="/g/1" data-window="_self">b</a></p>',
  )
})

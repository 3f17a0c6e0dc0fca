import { describe, expect, it, vi } from 'vitest'
import { cssUrl, getQueryParam, isWebUrl, matchOwnUrl, safeReturnTo, toSafeHref } from './urls'

vi.mock('./appConfig', () => ({
  APP_CONFIG: { public: { root_url: 'app.quorvane.example', domainBranding: { site: { root_url: 'site.example:8080' } } } },
}))

it.each([
  ['/home', true],
  ['/g/1?tab=2&next=//x#end', true],
  ['home', false],
  ['//evil.example', false],
  ['/\\evil.example', false],
  ['/\t/evil.example', false],
  ['/.//evil.example', false],
  ['https://evil.example', false],
  ['javascript:alert(1)', false],
  ['', false],
  [null, false],
])('a redirect to returnTo=%j is followed: %s', (path, isFollowed) => {
  expect(safeReturnTo(path, '/fallback')).toBe(isFollowed ? path : '/fallback')
})

it.each([
  ['https://example.org/a b', true],
  ['HTTP://example.org', true],
  ['mailto:ada@example.org', true],
  ['tel:+123', true],
  ['ftp://example.org/file', true],
  ['/files/1', true],
  ['javascript:alert(1)//://', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,<script>', false],
  ['Acme Corporation', false],
  [undefined, false],
])('a link to %j is allowed: %s', (url, isLinked) => {
  expect(toSafeHref(url)).toBe(isLinked ? url : undefined)
})

it('only http and https URLs count as web URLs', () => {
  expect(['https://a.example', 'http://a.example', 'mailto:a@b.c', '/home', undefined].filter(isWebUrl)).toHaveLength(2)
})

describe('URLs of own sites', () => {
  it.each([
    ['https://www.app.quorvane.example/g/1?a=b#c', '/g/1?a=b#c'],
    ['app.quorvane.example/g/1', '/g/1'],
    ['//APP.quorvane.example', '/'],
    ['http://site.example:8080/x', '/x'],
    ['https://site.example/x', undefined],
    ['https://evil.example/?to=app.quorvane.example/g/1', undefined],
    ['https://app.quorvane.example.evil.example/', undefined],
    ['mailto:ada@app.quorvane.example', undefined],
    ['/g/1', undefined],
    [undefined, undefined],
  ])('%s leads to this path in the app: %s', (url, path) => {
    expect(matchOwnUrl(url)).toEqual(path === undefined ? [false] : [true, path])
  })
})

it("a URL is escaped in CSS url(), so that it can't add styles of its own", () => {
  expect(cssUrl('https://a.example/b.png?c=1')).toBe('url(https://a.example/b.png?c=1)')
  expect(cssUrl('x"); color: red; (\'\\')).toBe('url(x%22%29;%20color:%20red;%20%28%27%5c)')
})

it.each([
  ['a', '?a=1&b=2', '1'],
  ['c', '?a=1', null],
  ['a b', '?a%20b=%C3%A9', 'é'],
  ['a', '?a=100%&b', '100%'],
  ['b', '?a=1&b', ''],
  ['token', '?token=ab==', 'ab=='],
])('the parameter "%s" of the query string "%s" is %j', (name, query, value) => {
  expect(getQueryParam(name, query)).toBe(value)
})

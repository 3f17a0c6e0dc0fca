// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { hasBackButton } from '../ui/components/navigation/hasBackButton'
import { deepLinkPath } from './DeepLinkListener'
import { applyTheme } from './start/applyTheme'
import { flowPageClass } from './start/useFlowPageClass'

test.each([
  ['/', 'flow-page-'],
  ['/g/abc', 'flow-page-g-abc'],
  ['/s/x/y/', 'flow-page-s-x-y'],
])('the page at %s has the CSS class "%s"', (path, name) => expect(flowPageClass(path)).toBe(name))

test.each([
  ['https://app.example/g/abc?tab=2', '/g/abc?tab=2'],
  ['https://app.example', undefined],
  ['https://app.example.evil.example/g/abc', undefined],
  ['https://app.example//evil.example', undefined],
  ['https://evil.example/?from=https://app.example/g/abc', undefined],
])('the deep link %s opens %s', (url, path) => expect(deepLinkPath(url, ['https://app.example'])).toBe(path))

test.each([
  ['/u/123', true],
  ['/u', false],
  ['/u/', false],
  ['/g/5', true],
  ['/g/5/home', false],
])('%s has a back button: %s', (path, has) => expect(hasBackButton(path)).toBe(has))

test('a theme sets only its own values and leaves the others to the style sheet', () => {
  applyTheme({ primaryColor: '#123456' })
  expect(document.documentElement.style.cssText).toBe('--color-qv-primary: #123456;')
})

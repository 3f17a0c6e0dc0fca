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
])('the page class of %s', (path, name) => expect(flowPageClass(path)).toBe(name))

test.each([
  ['https://app.example/g/abc?tab=2', '/g/abc?tab=2'],
  ['https://app.example', undefined],
  ['https://app.example.evil.example/g/abc', undefined],
  ['https://app.example//evil.example', undefined],
  ['https://evil.example/?from=https://app.example/g/abc', undefined],
])('the deep link %s', (url, path) => expect(deepLinkPath(url, ['https://app.example'])).toBe(path))

test.each([
  ['/u/123', true],
  ['/u', false],
  ['/u/', false],
  ['/g/5', true],
  ['/g/5/home', false],
])('whether %s has a back button', (path, has) => expect(hasBackButton(path)).toBe(has))

test('a theme sets what it has and leaves the rest to the style sheet', () => {
  applyTheme({ primaryColor: '#123456' })
  expect(document.documentElement.style.cssText).toBe('--color-qv-primary: #123456;')
})

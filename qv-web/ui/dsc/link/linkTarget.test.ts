import { expect, it, vi } from 'vitest'
import { linkTarget } from './linkTarget'

vi.mock('qv-core/config/appConfig', () => ({ APP_CONFIG: { public: { root_url: 'quorvane.example', domainBranding: {} } } }))

it.each([
  ['example.org/page', { href: 'https://example.org/page' }],
  ['//example.org/page', { href: 'https://example.org/page' }],
  [' <https://example.org/page> ', { href: 'https://example.org/page' }],
  ['<javascript:alert(1)>', undefined],
  ['ftp://example.org/list', { href: 'ftp://example.org/list' }],
  ['mailto:noor@example.org', { href: 'mailto:noor@example.org' }],
  ['noor@example.org', { href: 'mailto:noor@example.org' }],
  ['videos.example/@green.valley', { href: 'https://videos.example/@green.valley' }],
  ['quorvane.example/g/1?tab=2', { route: '/g/1?tab=2' }],
  ['https://www.quorvane.example/g/1', { route: '/g/1' }],
  ['https://quorvane.example', { href: 'https://quorvane.example' }],
  ['https://quorvane.example/files/1/map.pdf', { href: 'https://quorvane.example/files/1/map.pdf' }],
  ['/g/1', { route: '/g/1' }],
  ['https://elsewhere.example/?https://quorvane.example/g/1', { href: 'https://elsewhere.example/?https://quorvane.example/g/1' }],
  ['javascript:alert(1)//://', undefined],
  ['javascript:alert(1)', undefined],
  ['data:text/html,<b>://', undefined],
  ['', undefined],
  ['#', undefined],
])('the URL "%s" leads to %j', (url, target) => expect(linkTarget(url)).toEqual(target))

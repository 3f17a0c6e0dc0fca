import { APP_CONFIG } from 'qv-core/config/appConfig'
import { beforeAll, expect, test } from 'vitest'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, groups } from '../store/records'
import { withPreview } from './pagePreview'

beforeAll(() => {
  openDatabase(':memory:')
  settings.rootUrl = 'https://town.example'
  settings.hosts = ['shop.town.example']
  const add = (url: string, more: Partial<CardRecord>) =>
    cards.insert({ _id: url, url, type: 'text', parent: 'shelf', shelf: 'shelf', author: null, ...more })
  groups.insert({
    _id: 'group',
    username: 'g',
    profile: {},
    settings: { protectionLevel: 'public' },
    shelf: 'shelf',
    created: 0,
    active: 0,
  })
  add('shelf', { type: 'shelf', parent: null, group: 'group' })
  add('bread', { title: 'Rye & "salt"', body: '**Slow** dough\n\n<script>alert(1)</script>', media: { thumb: '/files/a/rye.jpg' } })
  add('untitled', { body: 'Kites over the harbour tonight' })
  add('flagged', { title: 'Out of place', flags: 3 })
})

test.each([
  [
    '/c/bread',
    'town.example',
    ['<title>Rye &#38; &#34;salt&#34;</title>', '<p>Slow dough</p>', 'https://town.example/files/a/rye.jpg?width=1200'],
  ],
  [
    '/c/untitled',
    'shop.town.example',
    ['<title>Kites over the harbour tonight</title>', '<article class="post"><p>Kites', 'https://shop.town.example/c/untitled'],
  ],
  ['/c/untitled', 'evil.example', ['https://town.example/c/untitled']],
  ['/c/flagged', '', ['<title>Quorvane</title>', 'https://town.example/images/brands/quorvane/share.jpg']],
  ['/home', '', ['<title>Quorvane</title>']],
])('the page served for %s at %s contains the preview that a visitor may see', (path, host, expected) => {
  const page = withPreview('<head></head><body><i></i><i></i></body>', path, host)
  for (const each of expected) expect(page).toContain(each)
  expect(page).not.toMatch(/<script|evil/)
})

test('a custom share image gets an absolute URL', () => {
  APP_CONFIG.public.metaInfo!.image = '/images/town/share.png'
  expect(withPreview('<head></head>', '/home')).toContain('https://town.example/images/town/share.png')
})

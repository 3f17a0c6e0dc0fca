import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { fetchPage } from './fetchPage'
import { linkPreview, metaDataOf } from './linkPreview'
import { isPublicAddress } from './publicAddress'

test.each([
  ['93.184.216.34', true],
  ['2606:4700::1111', true],
  ['127.0.0.1', false],
  ['10.1.2.3', false],
  ['172.31.0.1', false],
  ['192.168.0.1', false],
  ['169.254.169.254', false],
  ['100.64.0.1', false],
  ['0.0.0.0', false],
  ['255.255.255.255', false],
  ['::1', false],
  ['::', false],
  ['fe80::1', false],
  ['fd00::1', false],
  ['::ffff:127.0.0.1', false],
  ['::ffff:7f00:1', false],
  ['64:ff9b::7f00:1', false],
  ['2002:7f00:1::', false],
  ['localhost', false],
])('%s is a public address: %s', (address, expected) => {
  expect(isPublicAddress(address)).toBe(expected)
})

const requestedPaths: string[] = []
const server = createServer((request, response) => {
  requestedPaths.push(request.url ?? '')
  if (request.url === '/away') response.writeHead(302, { Location: `http://127.0.0.2:${port()}/inside` }).end()
  else if (request.url === '/here') response.writeHead(302, { Location: '/page' }).end()
  else
    response
      .writeHead(200, { 'Content-Type': 'text/html' })
      .end(`<title>Page</title>${'x'.repeat(600_000)}<meta name="author" content="late">`)
})
const port = () => (server.address() as AddressInfo).port
beforeAll(() => new Promise<void>((resolve) => void server.listen(0, '0.0.0.0', resolve)))
afterAll(() => void server.close())

test("a link preview can't reach a private network address by IP address, host name or redirect", async () => {
  for (const host of ['127.0.0.1', 'localhost', '2130706433', '0x7f.1'])
    await expect(fetchPage(new URL(`http://${host}:${port()}/page`)), host).rejects.toThrow()
  expect(requestedPaths).toEqual([])

  const isAllowed = (address: string) => address === '127.0.0.1'
  await expect(fetchPage(new URL(`http://127.0.0.1:${port()}/away`), isAllowed)).rejects.toThrow('public address')
  expect(requestedPaths).toEqual(['/away'])
  const page = await fetchPage(new URL(`http://127.0.0.1:${port()}/here`), isAllowed)
  expect([page.url.pathname, page.text.length]).toEqual(['/page', 512_000])
})

test('a link preview contains the metadata of the linked page', () => {
  const text = `<head><title>Tab</title><meta content="Birds &amp; bees" property="og:title"><META name='description' content='It&#39;s "spring"'>
    <meta property="og:image" content="/bee.png"><meta property="og:site_name" content="Garden"></head>`
  expect(metaDataOf({ url: new URL('https://a.org/b/c'), type: 'text/html', text })).toMatchObject({
    url: 'https://a.org/b/c',
    title: 'Birds & bees',
    description: 'It\'s "spring"',
    image: 'https://a.org/bee.png',
    publisher: 'Garden',
  })
})

test('a link that redirects is posted as it was typed', async () => {
  const preview = await linkPreview(`http://127.0.0.1:${port()}/here`, (url) => fetchPage(url, () => true))
  expect(preview).toMatchObject({ url: `http://127.0.0.1:${port()}/here`, title: 'Page' })
})

test.each([
  ['a.org/x', { url: 'https://a.org/x', title: 'a.org' }],
  ['http://a.org', { url: 'http://a.org/', title: 'a.org' }],
  ['ftp://a.org', null],
  ['file:///etc/passwd', null],
  ['javascript:alert(1)', null],
  ['word', null],
  ['', null],
])('if the page can\'t be read, the preview of "%s" is %j', async (typed, expected) => {
  expect(await linkPreview(typed, () => Promise.reject(new Error('offline')))).toEqual(expected)
})

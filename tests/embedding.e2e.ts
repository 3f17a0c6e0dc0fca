import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect } from 'vitest'
import { baseUrl, browserTest, logIn, signUp } from './browserTest'

// This replaces Playwright's list of disabled features. It contains storage partitioning, without which Chrome denies embedded pages any storage.
const embeddingTest = browserTest.extend({ flags: [['--disable-features=MediaRouter'], { scope: 'file' }] })

// A page of another site that embeds a library.
const PAGE = `<!doctype html><title>Town news</title><p style="height: 300px">Our town</p>
<div id="stackwren_home"></div>
<script src="${baseUrl}/embed/embed_helper.js"></script>
<script>StackwrenEmbedHelper.init('quorvane')</script>`

let site: Server
const siteAddress = () => `http://127.0.0.1:${(site.address() as AddressInfo).port}`

beforeAll(async () => {
  site = createServer((_request, response) => response.setHeader('Content-Type', 'text/html').end(PAGE))
  await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve))
})
afterAll(() => site.close())

const frameOf = (page: Page) => page.frameLocator('#stackwren_home iframe')

const frameHeight = (page: Page) => page.locator('#stackwren_home iframe').evaluate((frame) => frame.getBoundingClientRect().height)

embeddingTest('a library embedded in another site is as high as its content, and users can log in there', async ({ open }) => {
  const reader = await signUp('Lou Reader')
  const page = await open('/join')
  await page.goto(siteAddress())
  const library = frameOf(page)
  await library.getByRole('heading', { name: 'The Reading Room' }).waitFor()
  const content = () => library.locator('#app').evaluate((app) => app.getBoundingClientRect().height)
  await expect.poll(async () => (await frameHeight(page)) - (await content())).toBeCloseTo(80, -1)

  await library.getByRole('link', { name: 'Welcome aboard' }).first().click()
  await expect.poll(() => frameHeight(page)).toBe(800)

  await library.locator('body').evaluate(() => location.assign('/login?mode=email'))
  await library.getByLabel('Email').fill(reader.email)
  await library.getByLabel('Password', { exact: true }).fill(reader.password)
  await library.getByRole('button', { name: 'Log in', exact: true }).click()
  const login = () => library.locator('body').evaluate(() => localStorage.getItem('jwt'))
  await expect.poll(login).toBeTruthy()

  const other = await open('/join')
  await other.goto(`${siteAddress()}/?lt=${await login()}&page=2`)
  await expect
    .poll(() =>
      frameOf(other)
        .locator('body')
        .evaluate(() => localStorage.getItem('jwt')),
    )
    .toBeTruthy()
  expect(other.url()).toBe(`${siteAddress()}/?page=2`)
})

embeddingTest('a site ignores messages that its embedded library did not send, and shows the card named in the URL', async ({ open }) => {
  const page = await open('/join')
  const url = `${siteAddress()}/?swk_feed_url=../admin%3F&cc=reading-room`
  await page.goto(url)
  await frameOf(page).getByRole('region', { name: 'The Reading Room' }).getByRole('link').waitFor()
  await frameOf(page).getByRole('heading', { name: 'The Reading Room' }).waitFor()
  await expect.poll(() => frameHeight(page)).toBeGreaterThan(300)
  const before = await frameHeight(page)
  await page.evaluate((origin) => {
    for (const data of ['9000', 'rerouteTo---https://example.org/', 'navigateToLogin'])
      dispatchEvent(new MessageEvent('message', { data, origin, source: window }))
  }, baseUrl)
  expect(await frameHeight(page)).toBe(before)
  expect(page.url()).toBe(url)
})

embeddingTest('a page on another port of the same host cannot log a visitor in with a token in its URL', async ({ open }) => {
  const thief = await signUp('Sly Neighbour')
  const page = await open('/login?mode=email')
  await logIn(page, thief)
  const token = await page.evaluate(() => localStorage.getItem('jwt'))
  const visitor = await open('/join')
  const neighbour = siteAddress().replace('127.0.0.1', new URL(baseUrl).hostname)
  await visitor.goto(`${neighbour}/?lt=${token}`)
  await frameOf(visitor).getByRole('heading', { name: 'The Reading Room' }).waitFor()
  await expect.poll(() => frameHeight(visitor)).toBeGreaterThan(300)
  await visitor.goto(baseUrl)
  expect(await visitor.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
})

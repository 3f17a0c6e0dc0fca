// Measures the time to the first post on a slow phone and network, on the home page and for a shared link, with the number of requests and
// bytes.
import { fileURLToPath } from 'node:url'
import { startBrowser } from '../browser.mjs'
import { SAMPLE_PASSWORD, startSystem } from '../system.mjs'

const SLOW_NETWORK = { offline: false, latency: 70, downloadThroughput: 9e6 / 8, uploadThroughput: 3e6 / 8 }
/** How long the page gets to load everything, in ms. */
const LOADING_TIME = 5000
/** How long the user takes to type their password, in ms. */
const TYPING = 1000
const SHARED = '/c/nine-kilometres-and-you'

const { address, stop } = await startSystem(fileURLToPath(new URL('../../dist/bench/home', import.meta.url)))
const browser = await startBrowser()
try {
  async function openBrowser() {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await context.addInitScript(() => {
      addEventListener('submit', () => performance.mark('start'), true)
      // The post is visible once it has a height. An observer reports that sooner than a timer would.
      const sizes = new ResizeObserver(([{ contentRect }]) => {
        if (contentRect.height === 0) return
        performance.mark('post')
        sizes.disconnect()
      })
      const findPost = (_, observer) => {
        const post = document.querySelector('article')
        if (!post) return
        sizes.observe(post)
        observer.disconnect()
      }
      new MutationObserver(findPost).observe(document, { childList: true, subtree: true })
    })
    return context
  }

  async function openPhone(context, path, isUpdated = false) {
    const page = await context.newPage()
    const device = await context.newCDPSession(page)
    await device.send('Network.enable')
    if (isUpdated) await device.send('Network.clearBrowserCache')
    await device.send('Network.emulateNetworkConditions', SLOW_NETWORK)
    await device.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const traffic = { requests: 0, bytes: 0 }
    device.on('Network.loadingFinished', ({ encodedDataLength }) => {
      // Prefetched and cached files cause no traffic.
      if (encodedDataLength > 0) traffic.requests += 1
      traffic.bytes += encodedDataLength
    })
    await page.goto(address + path, { waitUntil: 'commit' })
    return { page, traffic }
  }

  async function report(title, { page, traffic }) {
    // Don't poll for the post meanwhile, because that would slow the page down.
    await page.waitForTimeout(LOADING_TIME)
    await page.locator('article').first().waitFor()
    const wait = await page.evaluate(() => {
      const [start, post] = ['start', 'post'].map((name) => performance.getEntriesByName(name)[0]?.startTime ?? 0)
      return post - start
    })
    await page.close()
    const seconds = (wait / 1000).toFixed(2)
    const size = Math.round(traffic.bytes / 1000)
    if (title) console.log(`Slow phone, ${title}: first post after ${seconds} s, ${traffic.requests} requests, ${size} KB`)
  }

  async function logIn(context, title) {
    const phone = await openPhone(context, '/login')
    await phone.page.getByText('Log in with email and password').click()
    await phone.page.getByLabel('Email').fill('noor@greenvalley.example')
    await phone.page.getByLabel('Password').fill(SAMPLE_PASSWORD)
    await phone.page.waitForTimeout(TYPING)
    Object.assign(phone.traffic, { requests: 0, bytes: 0 })
    await phone.page.getByLabel('Password').press('Enter')
    await report(title, phone)
  }

  // Log in once beforehand, so that the server already knows the hashes of all queries.
  await logIn(await openBrowser())

  const context = await openBrowser()
  await logIn(context, 'home page after login')
  await report('home page after an update', await openPhone(context, '/home', true))
  await report('home page on later visits', await openPhone(context, '/home'))

  const visitor = await openBrowser()
  await report('shared link, first visit', await openPhone(visitor, SHARED))
  await report('shared link, later visit', await openPhone(visitor, SHARED))
} finally {
  await browser.close()
  await stop()
}

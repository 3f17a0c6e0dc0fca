// What a phone waits for: the time to the first post on a slow processor and line, at home and where a shared link leads, and
// how many requests and bytes that takes.
import { fileURLToPath } from 'node:url'
import { startBrowser } from '../browser.mjs'
import { SAMPLE_PASSWORD, startSystem } from '../system.mjs'

const SLOW_NETWORK = { offline: false, latency: 70, downloadThroughput: 9e6 / 8, uploadThroughput: 3e6 / 8 }
const SETTLED = 5000
const TYPING = 1000
const SHARED = '/c/nine-kilometres-and-you'

const { address, stop } = await startSystem(fileURLToPath(new URL('../../dist/bench/home', import.meta.url)))
const browser = await startBrowser()
try {
  async function openBrowser() {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await context.addInitScript(() => {
      addEventListener('submit', () => performance.mark('start'), true)
      // It is seen when it has a height. A timer would wait behind whatever comes next.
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
      // What was loaded ahead or kept is only taken.
      if (encodedDataLength > 0) traffic.requests += 1
      traffic.bytes += encodedDataLength
    })
    await page.goto(address + path, { waitUntil: 'commit' })
    return { page, traffic }
  }

  async function tell(occasion, { page, traffic }) {
    // Whoever looks for the post meanwhile takes the phone's time.
    await page.waitForTimeout(SETTLED)
    await page.locator('article').first().waitFor()
    const wait = await page.evaluate(() => {
      const [start, post] = ['start', 'post'].map((name) => performance.getEntriesByName(name)[0]?.startTime ?? 0)
      return post - start
    })
    await page.close()
    const seconds = (wait / 1000).toFixed(2)
    const size = Math.round(traffic.bytes / 1000)
    if (occasion) console.log(`A slow phone ${occasion}: the first post after ${seconds} s, ${traffic.requests} requests, ${size} KB`)
  }

  async function logIn(context, occasion) {
    const phone = await openPhone(context, '/login')
    await phone.page.getByText('Log in with email and password').click()
    await phone.page.getByLabel('Email').fill('noor@greenvalley.example')
    await phone.page.getByLabel('Password').fill(SAMPLE_PASSWORD)
    await phone.page.waitForTimeout(TYPING)
    Object.assign(phone.traffic, { requests: 0, bytes: 0 })
    await phone.page.getByLabel('Password').press('Enter')
    await tell(occasion, phone)
  }

  // Somebody else was here since the server has started: it knows what the screens ask by its short name.
  await logIn(await openBrowser())

  const context = await openBrowser()
  await logIn(context, 'at home after the login')
  await tell('at home after an update', await openPhone(context, '/home', true))
  await tell('at home on any other day', await openPhone(context, '/home'))

  const visitor = await openBrowser()
  await tell('at a shared link the first time', await openPhone(visitor, SHARED))
  await tell('at a shared link again', await openPhone(visitor, SHARED))
} finally {
  await browser.close()
  await stop()
}

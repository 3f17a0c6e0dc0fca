// What a member's phone waits for: the time to the first post at home on a slow processor and line, and how many requests
// and bytes of code that takes.
import { fileURLToPath } from 'node:url'
import { startBrowser } from '../browser.mjs'
import { SAMPLE_PASSWORD, startSystem } from '../system.mjs'

const SLOW_LINE = { offline: false, latency: 70, downloadThroughput: 9e6 / 8, uploadThroughput: 3e6 / 8 }
const SETTLED = 5000

const { address, stop } = await startSystem(fileURLToPath(new URL('../../dist/bench/home', import.meta.url)))
const browser = await startBrowser()
try {
  const login = await fetch(`${address}/api/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email: 'noor@greenvalley.example', password: SAMPLE_PASSWORD }),
  })
  const { token } = await login.json()
  async function openBrowser() {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await context.addInitScript((value) => {
      localStorage.setItem('jwt', value)
      const notePost = () => document.querySelector('article') && requestAnimationFrame(() => setTimeout(() => performance.mark('post')))
      new MutationObserver((_, observer) => notePost() && observer.disconnect()).observe(document, { childList: true, subtree: true })
    }, token)
    return context
  }

  /** Opens home as a phone does that has or hasn't kept the code. */
  async function visit(context, hasCode) {
    const page = await context.newPage()
    const device = await context.newCDPSession(page)
    await device.send('Network.enable')
    if (!hasCode) await device.send('Network.clearBrowserCache')
    await device.send('Network.emulateNetworkConditions', SLOW_LINE)
    await device.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    let requests = 0
    let bytes = 0
    device.on('Network.loadingFinished', ({ encodedDataLength }) => {
      // What was loaded ahead or kept is only taken.
      if (encodedDataLength > 0) requests += 1
      bytes += encodedDataLength
    })
    await page.goto(`${address}/home`, { waitUntil: 'commit' })
    await page.locator('article').first().waitFor()
    await page.waitForTimeout(SETTLED)
    const wait = await page.evaluate(() => performance.getEntriesByName('post')[0].startTime)
    await page.close()
    return { wait, requests, bytes }
  }

  // Somebody else was here since the server has started: it knows what the screens ask by its short name.
  const others = await openBrowser()
  await visit(others, false)
  await others.close()

  const context = await openBrowser()
  const occasions = [
    ['for the first time', false],
    ['after an update', false],
    ['on any other day', true],
  ]
  for (const [occasion, hasCode] of occasions) {
    const { wait, requests, bytes } = await visit(context, hasCode)
    const seconds = (wait / 1000).toFixed(1)
    console.log(`Home on a slow phone ${occasion}: the first post after ${seconds} s, ${requests} requests, ${Math.round(bytes / 1000)} KB`)
  }
} finally {
  await browser.close()
  await stop()
}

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
    await context.addInitScript((value) => localStorage.setItem('jwt', value), token)
    return [context, await context.newPage()]
  }
  // Somebody else was here since the server has started: it knows what the screens ask by its short name.
  const [, others] = await openBrowser()
  await others.goto(`${address}/home`)
  await others.locator('article').first().waitFor()
  await others.close()

  const [context, page] = await openBrowser()
  const device = await context.newCDPSession(page)
  await device.send('Network.enable')
  await device.send('Network.emulateNetworkConditions', SLOW_LINE)
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  let requests = 0
  let bytes = 0
  device.on('Network.loadingFinished', ({ encodedDataLength }) => {
    // What was loaded ahead is only taken.
    if (encodedDataLength > 0) requests += 1
    bytes += encodedDataLength
  })
  const start = Date.now()
  await page.goto(`${address}/home`, { waitUntil: 'commit' })
  await page.locator('article').first().waitFor()
  const wait = Date.now() - start
  await page.waitForTimeout(SETTLED)
  console.log(
    `Home on a slow phone: the first post after ${(wait / 1000).toFixed(1)} s, ${requests} requests, ${Math.round(bytes / 1000)} KB`,
  )
} finally {
  await browser.close()
  await stop()
}

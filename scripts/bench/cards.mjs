// Measures how smoothly a chapter with 1,000 posts scrolls, and how many of them are in the DOM at once.
import { fileURLToPath } from 'node:url'
import { build, preview } from 'vite'
import { startBrowser } from '../browser.mjs'

const STEPS = 1500
const STEP = 250

const outDir = fileURLToPath(new URL('../../dist/bench/cards/', import.meta.url))
const config = {
  root: fileURLToPath(new URL('cards/', import.meta.url)),
  publicDir: fileURLToPath(new URL('../../assets/', import.meta.url)),
  configFile: fileURLToPath(new URL('../../vite.config.ts', import.meta.url)),
  logLevel: 'error',
  build: { outDir, emptyOutDir: true },
}

await build(config)
const server = await preview({ ...config, preview: { host: '127.0.0.1', port: 0 } })
const browser = await startBrowser()

try {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  await page.goto(server.resolvedUrls.local[0])
  await page.locator('.content-card-container').first().waitFor()
  await page.waitForTimeout(1000)
  const { frames, long, most } = await page.evaluate(
    async ([steps, step]) => {
      const frames = []
      const long = []
      new PerformanceObserver((list) => long.push(...list.getEntries().map(({ duration }) => duration))).observe({
        type: 'long-animation-frame',
      })
      let most = 0
      let last = performance.now()
      for (let count = 0; count < steps; count++) {
        scrollBy(0, step)
        await new Promise(requestAnimationFrame)
        frames.push(performance.now() - last)
        last = performance.now()
        most = Math.max(most, document.querySelectorAll('.content-card-container').length)
      }
      return { frames: frames.sort((a, b) => a - b), long, most }
    },
    [STEPS, STEP],
  )
  const at = (share) => frames[Math.floor(frames.length * share)].toFixed(1)
  console.log(`Scrolling through 1,000 posts, ${STEP} pixels a frame`)
  console.log(`  median frame       ${at(0.5)} ms`)
  console.log(`  99th percentile    ${at(0.99)} ms`)
  console.log(`  frames over 50 ms  ${long.length} (at most 0)`)
  console.log(`  cards in the DOM   ${most}`)
} finally {
  await browser.close()
  await server.close()
}

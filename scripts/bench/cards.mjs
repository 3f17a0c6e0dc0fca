// Measures how smoothly a chapter with 1,000 posts scrolls, and how many of them are in the DOM at once.
import { startBrowser } from '../browser.mjs'
import { previewPage } from '../previewPage.mjs'

/** The page scrolls this many pixels in each frame. */
const STEP = 250
const FRAMES = 1500

const { url, close } = await previewPage('cards')
const browser = await startBrowser()

try {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  await page.goto(url)
  await page.locator('.content-card-container').first().waitFor()
  await page.waitForTimeout(1000)
  const { frames, longFrames, maxCards } = await page.evaluate(
    async ([frameCount, step]) => {
      const frames = []
      const longFrames = []
      new PerformanceObserver((list) => longFrames.push(...list.getEntries().map(({ duration }) => duration))).observe({
        type: 'long-animation-frame',
      })
      let maxCards = 0
      let last = performance.now()
      for (let count = 0; count < frameCount; count++) {
        scrollBy(0, step)
        await new Promise(requestAnimationFrame)
        frames.push(performance.now() - last)
        last = performance.now()
        maxCards = Math.max(maxCards, document.querySelectorAll('.content-card-container').length)
      }
      return { frames: frames.sort((a, b) => a - b), longFrames, maxCards }
    },
    [FRAMES, STEP],
  )
  const at = (share) => frames[Math.floor(frames.length * share)].toFixed(1)
  console.log(`Scrolling through 1,000 posts, ${STEP} pixels a frame`)
  console.log(`  median frame       ${at(0.5)} ms`)
  console.log(`  99th percentile    ${at(0.99)} ms`)
  console.log(`  frames over 50 ms  ${longFrames.length} (at most 0)`)
  console.log(`  cards in the DOM   ${maxCards}`)
} finally {
  await browser.close()
  await close()
}

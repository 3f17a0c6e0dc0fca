// Measures how long a keystroke takes in a text of 50,000 characters with images and tables, including the rendering of the next frame.
import { startBrowser } from '../browser.mjs'
import { previewPage } from '../previewPage.mjs'

const KEYSTROKES = 400
const FRAME = 1000 / 60

const { url, close } = await previewPage('editor')
const browser = await startBrowser()

try {
  const page = await browser.newPage()
  await page.goto(url)
  await page.locator('.ProseMirror p').nth(60).click()
  await page.evaluate(() => {
    window.keystrokes = []
    let start = 0
    document.addEventListener(
      'keydown',
      () => {
        start = performance.now()
      },
      true,
    )
    document.addEventListener('input', () => {
      // Runs after all tasks that the event has started.
      setTimeout(() => {
        const work = performance.now() - start
        requestAnimationFrame(() => {
          const frame = performance.now()
          document.body.getBoundingClientRect()
          window.keystrokes.push(work + performance.now() - frame)
        })
      })
    })
  })
  for (let count = 0; count < KEYSTROKES; count++) {
    await page.keyboard.type('quick brown foxes '[count % 18])
    await page.waitForTimeout(8)
  }
  await page.waitForTimeout(100)
  const times = await page.evaluate(() => window.keystrokes.sort((a, b) => a - b))
  const length = await page.evaluate(() => window.lengthOfText())
  const at = (share) => times[Math.floor(times.length * share)]
  const line = (name, time, frames) => `  ${name} ${time.toFixed(1)} ms (at most ${(frames * FRAME).toFixed(1)} ms)`
  console.log(`Keystroke in a text of ${length} characters, ${times.length} measured`)
  console.log(line('median         ', at(0.5), 1))
  console.log(line('99th percentile', at(0.99), 3))
} finally {
  await browser.close()
  await close()
}

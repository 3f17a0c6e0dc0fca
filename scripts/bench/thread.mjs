// Measures a conversation with 10,000 messages: the time until the newest message is shown, whether the text moves while older and newer
// messages load, and the duration of a keystroke.
import { fileURLToPath } from 'node:url'
import { startBrowser } from '../browser.mjs'
import { SAMPLE_PASSWORD, startSystem } from '../system.mjs'

const MESSAGES = 10_000
const AT_ONCE = 20
const READ = 1_000
const STEP = 150

const { address, stop } = await startSystem(fileURLToPath(new URL('../../dist/bench/thread', import.meta.url)))

async function post(path, body, token) {
  const headers = { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) }
  const response = await fetch(`${address}/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  const answer = await response.json()
  if (answer.errors) throw new Error(answer.errors[0].message)
  return answer
}

async function logIn(name) {
  const { token } = await post('api/login', { email: `${name}@greenvalley.example`, password: SAMPLE_PASSWORD })
  const ask = async (query) => (await post('graphql', { query }, token)).data
  const { currentUser } = await ask('{ currentUser { _id } }')
  return { token, ask, id: currentUser._id }
}

const words = (count) => 'The water is a hand lower than last week, so the mill side is open. '.repeat(count)
const say = (threadId, text) => `addMessage(input: { threadId: "${threadId}", text: "${text}" }) { _id }`

/** Creates the messages. The sender has to be a super admin, because all others are rate limited. */
async function talk(one, other) {
  const people = `["${one.id}", "${other.id}"]`
  const { createMessageThread } = await one.ask(`mutation { createMessageThread(input: { participants: ${people} }) { _id } }`)
  const threadId = createMessageThread._id
  for (let count = 0; count < MESSAGES; count += AT_ONCE) {
    const lines = Array.from(
      { length: AT_ONCE },
      (_, line) => `m${line}: ${say(threadId, `Number ${count + line + 1}: ${words((count + 3 * line) % 7)}`)}`,
    )
    await one.ask(`mutation { ${lines.join(' ')} }`)
  }
  return threadId
}

/** Opens a conversation from the inbox and returns the time until the text is visible. */
async function open(row, text) {
  const start = performance.now()
  row.click()
  while (!document.querySelector('.thread-messages')?.textContent.includes(text)) await new Promise(requestAnimationFrame)
  return performance.now() - start
}

/** Records how far the message in the middle of the screen moves between two frames. */
function watchMiddle() {
  const list = document.querySelector('.thread-messages')
  window.farthest = 0
  let row
  let place
  const look = () => {
    if (row?.isConnected) window.farthest = Math.max(window.farthest, Math.abs(row.getBoundingClientRect().top - place))
    const { left, top, width, height } = list.getBoundingClientRect()
    row = document.elementFromPoint(left + width / 2, top + height / 2)?.closest('.message-list-row')
    place = row?.getBoundingClientRect().top
    requestAnimationFrame(look)
  }
  look()
}

function watchKeys() {
  window.keystrokes = []
  let start = 0
  document.addEventListener('keydown', () => (start = performance.now()), true)
  document.addEventListener('input', () => setTimeout(() => window.keystrokes.push(performance.now() - start)))
}

const browser = await startBrowser()
try {
  const [reader, friend] = [await logIn('alma'), await logIn('ruth')]
  const threadId = await talk(friend, reader)

  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  await page.goto(`${address}/outbox`)
  await page.evaluate((token) => localStorage.setItem('jwt', token), reader.token)
  await page.goto(`${address}/messages`)
  const row = page.locator(`.inbox-rows a[href$="${threadId}"]`)
  await row.waitFor()
  await page.waitForTimeout(1000)

  const wait = await row.evaluate(open, `Number ${MESSAGES}:`)
  console.log(`Conversation of ${MESSAGES} messages`)
  console.log(`  newest message visible after  ${wait.toFixed(0)} ms`)

  await page.evaluate(watchMiddle)
  await page.mouse.move(900, 400)
  const oldest = page.locator('.message', { hasText: `Number ${MESSAGES - READ}:` })
  let steps = 0
  while (!(await oldest.count())) {
    await page.mouse.wheel(0, -STEP)
    await page.waitForTimeout(16)
    steps++
  }
  const farthest = await page.evaluate(() => window.farthest)
  console.log(`  scrolling up ${READ} messages    ${steps} steps of ${STEP} px, largest movement in a frame ${farthest.toFixed(0)} px`)

  await page.waitForTimeout(1000)
  await page.evaluate(() => {
    window.farthest = 0
  })
  await friend.ask(`mutation { ${say(threadId, words(5))} }`)
  await page.waitForTimeout(1000)
  console.log(`  movement by a new message     ${(await page.evaluate(() => window.farthest)).toFixed(0)} px`)

  await page.locator('.thread-input .ProseMirror').click()
  await page.evaluate(watchKeys)
  await page.keyboard.type('The quick brown fox jumps over the lazy dog.', { delay: 30 })
  const times = await page.evaluate(() => window.keystrokes.sort((a, b) => a - b))
  console.log(`  median keystroke              ${times[times.length >> 1].toFixed(1)} ms`)
} finally {
  await browser.close()
  await stop()
}

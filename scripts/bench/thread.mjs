// Measures a conversation with 10,000 messages: the time until the newest message is shown, whether the text moves while older and newer
// messages load, and the duration of a keystroke.
import { fileURLToPath } from 'node:url'
import { startBrowser } from '../browser.mjs'
import { SAMPLE_PASSWORD, startSystem } from '../system.mjs'

const MESSAGES = 10_000
const MESSAGES_PER_REQUEST = 20
/** How many messages to scroll past. */
const READ = 1_000
/** Pixels per turn of the mouse wheel. */
const STEP = 150

const { address, stop } = await startSystem(fileURLToPath(new URL('../../dist/bench/thread', import.meta.url)))

async function post(path, body, token) {
  const headers = { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) }
  const response = await fetch(`${address}/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  const result = await response.json()
  if (result.errors) throw new Error(result.errors[0].message)
  return result
}

async function logIn(name) {
  const { token } = await post('api/login', { email: `${name}@greenvalley.example`, password: SAMPLE_PASSWORD })
  const ask = async (query) => (await post('graphql', { query }, token)).data
  const { currentUser } = await ask('{ currentUser { _id } }')
  return { token, ask, id: currentUser._id }
}

const text = (count) => 'The water is a hand lower than last week, so the mill side is open. '.repeat(count)
const addMessage = (threadId, message) => `addMessage(input: { threadId: "${threadId}", text: "${message}" }) { _id }`

/** Creates the messages. The sender has to be a super admin, because all others are rate limited. */
async function createConversation(sender, reader) {
  const people = `["${sender.id}", "${reader.id}"]`
  const { createMessageThread } = await sender.ask(`mutation { createMessageThread(input: { participants: ${people} }) { _id } }`)
  const threadId = createMessageThread._id
  for (let count = 0; count < MESSAGES; count += MESSAGES_PER_REQUEST) {
    const lines = Array.from(
      { length: MESSAGES_PER_REQUEST },
      (_, line) => `m${line}: ${addMessage(threadId, `Number ${count + line + 1}: ${text((count + 3 * line) % 7)}`)}`,
    )
    await sender.ask(`mutation { ${lines.join(' ')} }`)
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

/** Records the largest distance that the message in the middle of the screen moves between two frames. */
function watchMiddle() {
  const list = document.querySelector('.thread-messages')
  window.largestMovement = 0
  let row
  let top
  const measure = () => {
    if (row?.isConnected) window.largestMovement = Math.max(window.largestMovement, Math.abs(row.getBoundingClientRect().top - top))
    const area = list.getBoundingClientRect()
    row = document.elementFromPoint(area.left + area.width / 2, area.top + area.height / 2)?.closest('.message-list-row')
    top = row?.getBoundingClientRect().top
    requestAnimationFrame(measure)
  }
  measure()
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
  const threadId = await createConversation(friend, reader)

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
  const largestMovement = await page.evaluate(() => window.largestMovement)
  console.log(
    `  scrolling up ${READ} messages    ${steps} steps of ${STEP} px, largest movement in a frame ${largestMovement.toFixed(0)} px`,
  )

  await page.waitForTimeout(1000)
  await page.evaluate(() => {
    window.largestMovement = 0
  })
  await friend.ask(`mutation { ${addMessage(threadId, text(5))} }`)
  await page.waitForTimeout(1000)
  console.log(`  movement by a new message     ${(await page.evaluate(() => window.largestMovement)).toFixed(0)} px`)

  await page.locator('.thread-input .ProseMirror').click()
  await page.evaluate(watchKeys)
  await page.keyboard.type('The quick brown fox jumps over the lazy dog.', { delay: 30 })
  const times = await page.evaluate(() => window.keystrokes.sort((a, b) => a - b))
  console.log(`  median keystroke              ${times[times.length >> 1].toFixed(1)} ms`)
} finally {
  await browser.close()
  await stop()
}

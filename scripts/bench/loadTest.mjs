// Measures how many people a server can handle if all of them reload the home page every 30 seconds, as after a newsletter, with and
// without reader threads. Uses the large community of FILL=1, which the first run creates.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { Agent, request } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import WebSocket from 'ws'
import { startBrowser } from '../browser.mjs'
import { root } from '../install.mjs'
import { buildSystem, runServer } from '../system.mjs'

const USER_COUNTS = [300, 600, 900, 1200, 1800, 2400, 3000, 3600]
const RELOAD_INTERVAL = 30_000
/** 95 % of the requests must be answered within this time, in ms. */
const MAX_RESPONSE_TIME = 100

const folder = fileURLToPath(new URL('../../dist/bench/crowd/', import.meta.url))
await build({
  root,
  logLevel: 'error',
  build: { outDir: `${folder}people`, emptyOutDir: true, ssr: 'scripts/bench/loadTest/people.ts', copyPublicDir: false },
})
await buildSystem(folder)
const data = process.env.DATA_FOLDER || `${root}data`
const env = { ...process.env, FILL: '1', DATA_FOLDER: data }
execFileSync(process.execPath, [`${folder}people/people.js`, `${folder}people.json`], { env, stdio: 'inherit' })
const people = JSON.parse(readFileSync(`${folder}people.json`, 'utf8'))

/** Records the requests that a reload of the home page sends, with their timing. */
async function recordPage(url, { token }) {
  const browser = await startBrowser()
  const page = await browser.newPage()
  await page.goto(`${url}/outbox`)
  await page.evaluate((token) => localStorage.setItem('jwt', token), token)
  await page.goto(`${url}/home`)
  await page.waitForTimeout(5000)
  const start = performance.now()
  const recorded = []
  page.on('request', (each) => {
    if (!['fetch', 'document'].includes(each.resourceType())) return
    const path = each.url().slice(url.length)
    recorded.push({ after: performance.now() - start, method: each.method(), path, body: each.postData() })
  })
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => recorded.push({ after: performance.now() - start, frame: payload })),
  )
  await page.reload()
  await page.waitForTimeout(5000)
  await browser.close()
  return recorded
}

const agent = new Agent({ keepAlive: true })

/** Sends a request and resolves to its duration, which is infinite for a failed one. */
const sendRequest = (url, { method, path, body }, token) =>
  new Promise((resolve) => {
    const start = performance.now()
    const fail = () => resolve(Number.POSITIVE_INFINITY)
    const headers = { 'Content-Type': 'application/json', 'Accept-Encoding': 'gzip', Authorization: `Bearer ${token}` }
    const sent = request(url + path, { agent, method, headers }, async (response) => {
      const parts = await response.toArray().catch(fail)
      const time = performance.now() - start
      // Error responses are short and therefore not compressed.
      const isError = response.statusCode !== 200 || (!response.headers['content-encoding'] && String(parts).includes('"errors"'))
      isError ? fail() : resolve(time)
    })
    sent.once('error', fail)
    sent.end(body)
  })

/** Repeats the recorded requests of the first user's page on behalf of another user. */
function simulatePage(url, recorded, { id, token }, first, onResponse) {
  const asThisUser = (text) => text?.replaceAll(first.id, id).replaceAll(first.token, token)
  const [connectionInit, ...subscriptions] = recorded.flatMap(({ frame }) => (frame ? asThisUser(frame) : []))
  const socket = new WebSocket(`${url.replace('http', 'ws')}/graphql`, 'graphql-transport-ws')
  socket.on('error', () => {})
  socket.once('open', () => socket.send(connectionInit))
  socket.once('message', () => {
    for (const subscription of subscriptions) socket.send(subscription)
  })
  for (const { after, frame, body, ...sent } of recorded)
    if (!frame) setTimeout(async () => onResponse(await sendRequest(url, { ...sent, body: asThisUser(body) }, token)), after)
  setTimeout(() => socket.terminate(), RELOAD_INTERVAL)
}

/**
 * Simulates `count` users, whose reloads are spread evenly. The first round warms up the server, the second one is measured. If there are
 * fewer accounts than that, some of them are used on several devices.
 */
async function measureUsers(url, recorded, count) {
  const times = []
  for (const isMeasured of [false, true]) {
    const start = performance.now()
    for (let index = 0; index < count; index++) {
      await pause(Math.max(start + (index / count) * RELOAD_INTERVAL - performance.now(), 0))
      simulatePage(url, recorded, people[index % people.length], people[0], (time) => isMeasured && times.push(time))
    }
  }
  await pause(5000)
  times.sort((one, other) => one - other)
  return [0.5, 0.95].map((share) => times[Math.floor(times.length * share)])
}

for (const [title, readers] of [
  ['without reader threads', { READERS: '0' }],
  ['with reader threads', {}],
]) {
  const { address: url, server } = await runServer(`${folder}server/main.js`, data, { FILL: '1', ...readers })
  const recorded = await recordPage(url, people[0])
  console.log(`Server ${title}, ${recorded.filter(({ path }) => path).length} requests per page: response time, median and 95th percentile`)
  let capacity = 0
  for (const count of USER_COUNTS) {
    const [median, slowest] = await measureUsers(url, recorded, count)
    console.log(`  ${String(count).padStart(5)} people ${median.toFixed(0).padStart(6)} ms ${slowest.toFixed(0).padStart(6)} ms`)
    if (slowest > MAX_RESPONSE_TIME) break
    capacity = count
  }
  console.log(`  Capacity: ${capacity} people`)
  const ended = new Promise((resolve) => server.once('exit', resolve))
  server.kill()
  await ended
}

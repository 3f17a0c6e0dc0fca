import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect } from 'vitest'
import { runServer, SAMPLE_PASSWORD } from '../scripts/system.mjs'
import { baseUrl, browserTest, PHONE, uploadSlowly } from './browserTest'

const SERVER = join(import.meta.dirname, '../node_modules/.cache/e2e/server/main.js')

browserTest('users can log in and see uploaded files if the pages and the API are on different hosts', async ({ open }) => {
  const folder = await mkdtemp(join(tmpdir(), 'other-host-'))
  // Browsers resolve this host to the local machine, but the client doesn't treat it as localhost.
  const site = new URL(baseUrl).host.replace('localhost', 'site.localhost')
  const running = await runServer(SERVER, folder, { HOSTS: site })
  if (!running) throw new Error('The server did not start.')
  try {
    const page = await open('/join', PHONE)
    // The client is changed to use this site and API server. The server that serves the page doesn't have the uploaded files.
    await page.route('**/build/*.js', async (route) => {
      const response = await route.fetch({ url: route.request().url().replace(site, new URL(baseUrl).host) })
      const code = (await response.text()).replace('localhost:3000', site).replace('localhost:4000', new URL(running.address).host)
      await route.fulfill({ response, body: code })
    })
    await page.goto(`http://${site}/login?mode=email`)
    await page.getByLabel('Email').fill('alma@greenvalley.example')
    await page.getByLabel('Password').fill(SAMPLE_PASSWORD)
    await page.keyboard.press('Enter')
    await page.waitForURL('**/home')

    await page.locator('.postbox').first().click()
    const release = await uploadSlowly(page, page.locator('.composer').getByRole('button', { name: 'Image', exact: true }))
    release()
    await page.getByRole('button', { name: 'Post', exact: true }).click()
    const picture = page.locator(`main img[src^="${running.address}/files/"]`).first()
    await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  } finally {
    const ended = new Promise((resolve) => running.server.once('exit', resolve))
    running.server.kill()
    await ended
    await rm(folder, { recursive: true })
  }
})

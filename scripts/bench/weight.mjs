// Measures the gzipped size of the scripts and styles on /login, compared with the bare libraries that it uses. Fails if the page is too
// large. `npm test` passes the URL of its running server.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { build, preview } from 'vite'
import { startBrowser } from '../browser.mjs'
import { root } from '../install.mjs'
import { startSystem } from '../system.mjs'

/** The maximum size of the page, as a multiple of the bare libraries. */
const LIMIT = 1.35

const bareEntry = `
import { ApolloClient, ApolloLink, HttpLink, InMemoryCache } from '@apollo/client'
import { PersistedQueryLink } from '@apollo/client/link/persisted-queries'
import { GraphQLWsLink } from '@apollo/client/link/subscriptions'
import { ApolloProvider } from '@apollo/client/react'
import { createClient } from 'graphql-ws'
import i18next from 'i18next'
import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { initReactI18next, useTranslation } from 'react-i18next'
import { BrowserRouter, Route, Routes } from 'react-router'

const socket = new GraphQLWsLink(createClient({ url: '/graphql' }))
const http = ApolloLink.from([new PersistedQueryLink({ sha256: async () => '' }), new HttpLink()])
const link = ApolloLink.split(({ operationType }) => operationType === 'subscription', socket, http)
const client = new ApolloClient({ cache: new InMemoryCache(), link })

const Page = () => createElement('h1', null, useTranslation().t('hello', 'Hello'))
i18next.use(initReactI18next).init({ lng: 'en' })
createRoot(document.body).render(
  createElement(ApolloProvider, { client },
    createElement(BrowserRouter, null, createElement(Routes, null, createElement(Route, { path: '*', element: createElement(Page) })))),
)
`

/** Blocks everything that is loaded after a second or when the browser is idle, because it isn't part of the first screen. */
function blockDeferredCode() {
  const { setTimeout } = window
  window.setTimeout = (callback, delay = 0, ...values) => (delay < 1000 ? setTimeout(callback, delay, ...values) : 0)
  window.requestIdleCallback = () => 0
}

/** Returns the gzipped size, in kB, of all scripts and style sheets that the login page loads at first. */
async function measureSize(browser, url, element) {
  const page = await browser.newPage()
  await page.addInitScript(blockDeferredCode)
  const files = []
  page.on('response', (response) => {
    if (['script', 'stylesheet'].includes(response.request().resourceType())) files.push(response.body())
  })
  await page.goto(new URL('/login', url).href)
  await page.locator(element).first().waitFor()
  await page.waitForLoadState('networkidle')
  const bytes = (await Promise.all(files)).reduce((sum, file) => sum + gzipSync(file).length, 0)
  await page.close()
  return bytes / 1000
}

// Inside node_modules, so that the bare entry can import the project's packages.
const bareRoot = mkdtempSync(join(root, 'node_modules/.weight-'))
const bare = { root: bareRoot, configFile: false, logLevel: 'error', build: { target: 'es2022' }, preview: { host: '127.0.0.1', port: 0 } }
const system = process.argv[2]
  ? { address: process.argv[2] }
  : await startSystem(fileURLToPath(new URL('../../dist/bench/weight', import.meta.url)))
const browser = await startBrowser()
try {
  writeFileSync(join(bareRoot, 'main.js'), bareEntry)
  writeFileSync(join(bareRoot, 'index.html'), '<!doctype html><script type="module" src="./main.js"></script>')
  await build(bare)
  const server = await preview(bare)
  const limit = LIMIT * (await measureSize(browser, server.resolvedUrls.local[0], 'h1'))
  await server.close()

  const weight = await measureSize(browser, system.address, 'form input')
  const summary = `The login page weighs ${weight.toFixed(1)} KB gzipped. The limit is ${limit.toFixed(1)} KB, ${LIMIT} times the bare libraries.`
  if (weight > limit) throw new Error(summary)
  console.log(summary)
} finally {
  await browser.close()
  await system.stop?.()
  rmSync(bareRoot, { recursive: true })
}

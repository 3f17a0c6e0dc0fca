// What a visitor's first page weighs: scripts and styles that the browser asks for at /login, gzipped, beside the same
// libraries with nothing built on them.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { build } from 'vite'
import { startBrowser } from '../browser.mjs'
import { root } from '../install.mjs'

const LIMIT = 1.5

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

/** Gzipped bytes of the scripts and styles that the page at /login brings. */
async function weigh(browser, folder) {
  const server = createServer((request, response) => {
    const name = new URL(request.url, 'http://local').pathname
    const file = /\.\w+$/.test(name) ? name : '/index.html'
    try {
      const type = { js: 'text/javascript', css: 'text/css', html: 'text/html', svg: 'image/svg+xml' }[file.split('.').pop()]
      response.setHeader('Content-Type', type ?? 'application/octet-stream').end(readFileSync(folder + file))
    } catch {
      response.writeHead(404).end()
    }
  })
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  const page = await browser.newPage()
  let weight = 0
  page.on('response', async (response) => {
    if (!['script', 'stylesheet'].includes(response.request().resourceType())) return
    weight += gzipSync(readFileSync(folder + new URL(response.url()).pathname)).length
  })
  await page.goto(`http://127.0.0.1:${server.address().port}/login`, { waitUntil: 'networkidle' })
  await page.close()
  server.closeAllConnections()
  server.close()
  return weight / 1000
}

const work = mkdtempSync(join(tmpdir(), 'weight-'))
// Beside the project's packages, where the bare entry finds them.
const bareRoot = mkdtempSync(join(root, 'node_modules/.weight-'))
try {
  writeFileSync(join(bareRoot, 'main.js'), bareEntry)
  writeFileSync(join(bareRoot, 'index.html'), '<!doctype html><script type="module" src="./main.js"></script>')
  const quiet = { logLevel: 'error' }
  await build({ ...quiet, configFile: false, root: bareRoot, build: { outDir: `${work}/bare`, emptyOutDir: true, target: 'es2022' } })
  await build({ ...quiet, root, build: { outDir: `${work}/client`, emptyOutDir: true } })

  const browser = await startBrowser()
  const bare = await weigh(browser, `${work}/bare`)
  const client = await weigh(browser, `${work}/client`)
  await browser.close()
  console.log(
    `Login page: ${client.toFixed(0)} KB gzipped, bare stack: ${bare.toFixed(0)} KB, ${(client / bare).toFixed(2)} times (limit ${LIMIT})`,
  )
} finally {
  rmSync(work, { recursive: true })
  rmSync(bareRoot, { recursive: true })
}

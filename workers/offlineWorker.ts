// A service worker that caches the client's files for offline use. While there is a connection, the server's responses are used.

interface WorkerEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}
interface FetchEvent extends WorkerEvent {
  request: Request
  respondWith(response: Promise<Response>): void
}
interface WorkerScope {
  skipWaiting(): Promise<void>
  clients: { claim(): Promise<void> }
  addEventListener(type: 'install' | 'activate', listener: (event: WorkerEvent) => void): void
  addEventListener(type: 'fetch', listener: (event: FetchEvent) => void): void
}
const worker = globalThis as unknown as WorkerScope

const CACHE = 'application'
/** The client handles routing, so a single page serves all URLs. */
const PAGE = '/'
const OWN_FILES = /^\/(build|locales|images(?!\/search))\//

/** The entry script's name contains a hash, which changes with every release. */
const releaseIdOf = (page: string) => /\/build\/[^"]+\.js/.exec(page)?.[0]

/** Caches the page. A new release deletes the files of the previous one. */
async function cachePage(response: Response) {
  const page = await response.clone().text()
  const release = releaseIdOf(page)
  if (!release) return
  const cache = await caches.open(CACHE)
  const previous = await cache.match(PAGE)
  if (previous && releaseIdOf(await previous.text()) === release) return
  await Promise.all((await cache.keys()).map((file) => cache.delete(file)))
  await cache.put(PAGE, response)
}

const cacheFile = async (file: Request, response: Response) => (await caches.open(CACHE)).put(file, response)

async function respond(event: FetchEvent) {
  const { request } = event
  const isPage = request.mode === 'navigate'
  try {
    const response = await fetch(request)
    if (response.status === 200) event.waitUntil(isPage ? cachePage(response.clone()) : cacheFile(request, response.clone()))
    return response
  } catch (error) {
    const cached = await caches.match(isPage ? PAGE : request)
    if (cached) return cached
    throw error
  }
}

worker.addEventListener('install', (event) => {
  worker.skipWaiting()
  event.waitUntil(fetch(PAGE).then(cachePage))
})
worker.addEventListener('activate', (event) => event.waitUntil(worker.clients.claim()))
worker.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request
  if (method === 'GET' && (mode === 'navigate' || OWN_FILES.test(new URL(url).pathname))) event.respondWith(respond(event))
})

import { readFile } from 'node:fs/promises'
import type { IncomingMessage } from 'node:http'
import { extname, join, posix } from 'node:path'
import { fileURLToPath } from 'node:url'
import { isFramedPath } from 'qv-core/config/urls'
import { type CachedBody, cacheBody, HttpError, send, UNFRAMED } from './body'
import type { Handler } from './handler'
import { withPreview } from './pagePreview'

const folder = fileURLToPath(new URL('../client', import.meta.url))

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
}

export const typeOf = (name: string) => TYPES[extname(name).toLowerCase()]

const cachedFiles = new Map<string, CachedBody>()

/** A file of the built client. It is read and compressed once, so that pages load fast even when all threads are busy. */
async function clientFile(name: string): Promise<CachedBody | undefined> {
  const cached = cachedFiles.get(name)
  const type = typeOf(name)
  if (cached || !type) return cached
  const body = await readFile(join(folder, name)).catch(() => undefined)
  if (body) cachedFiles.set(name, await cacheBody(body, type))
  return cachedFiles.get(name)
}

/** Other sites may embed a library in an iframe. All other pages are protected against clickjacking. */
const canBeFramed = ({ headers }: IncomingMessage, path: string) => isFramedPath(path) || headers['sec-fetch-site'] === 'same-origin'

/**
 * How long browsers may cache files. Those below /build/ never change, because their names contain a hash of the content. Images can change
 * with each release.
 */
const CACHE_CONTROL: [folder: string, cache: string][] = [
  ['/build/', 'public, max-age=31536000, immutable'],
  ['/images/', 'public, max-age=86400'],
]

/** Serves the client's files, and its index.html for all other paths, because the client does the routing. */
export const serveClient: Handler = async (request, response, url) => {
  // On Windows, backslashes separate folders too.
  const name = posix.normalize(decodeURIComponent(url.pathname).replaceAll('\\', '/'))
  const isPage = !typeOf(name)
  const file = await clientFile(isPage ? 'index.html' : name)
  if (!file) throw new HttpError(404, isPage ? 'The client has not been built.' : 'There is no such file.')
  const cache = CACHE_CONTROL.find(([folder]) => name.startsWith(folder))?.[1] ?? 'no-cache'
  const headers = { 'Content-Type': file.type, 'Cache-Control': cache, ...(!canBeFramed(request, name) && UNFRAMED) }
  if (!isPage) return send(request, response, file.body, headers, 200, file.compressed)
  return send(request, response, withPreview(file.body.toString(), name, request.headers.host), headers)
}

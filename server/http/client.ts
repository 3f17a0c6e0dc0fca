import { readFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { HttpError, send } from './exchange'
import type { Handler } from './server'

const folder = fileURLToPath(new URL('../client', import.meta.url))

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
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

/** The built client: its files by name, and its page for every other path, since the client has the routes. */
export const serveClient: Handler = async (request, response, url) => {
  const name = normalize(decodeURIComponent(url.pathname))
  const type = typeOf(name)
  const file = type && (await readFile(join(folder, name)).catch(() => undefined))
  if (file) {
    // A name under /build/ changes with its content.
    const cache = name.startsWith('/build/') ? 'public, max-age=31536000, immutable' : 'no-cache'
    return send(request, response, file, { 'Content-Type': type, 'Cache-Control': cache })
  }
  if (type) throw new HttpError(404, 'There is no such file.')
  const page = await readFile(join(folder, 'index.html')).catch(() => undefined)
  if (!page) throw new HttpError(404, 'The client has not been built.')
  return send(request, response, page, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-cache' })
}

import { createReadStream } from 'node:fs'
import { mkdir, stat, writeFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { settings } from '../settings'
import { Collection, newId, type Stored } from '../store/collection'
import { typeOf } from './client'
import { HttpError, readBody, sendJson } from './exchange'
import { pictureFor } from './pictures'
import type { Handler } from './server'

export interface FileRecord extends Stored {
  filename: string
  mimetype: string
  size: number
  owner: string | null
}
export const files = new Collection<FileRecord>('files', { owner: 'owner' })

const folder = () => join(settings.dataFolder, 'files')
const pathOf = (id: string) => join(folder(), id)
export const addressOf = (file: FileRecord) => `/files/${file._id}/${encodeURIComponent(file.filename)}`

/** The uploaded file that an address of ours names, however the address is written. */
export function fileByAddress(address: string): FileRecord | undefined {
  return files.get(/^(?:https?:\/\/[^/]+)?\/files\/([0-9a-f]{24})(?:[/?#]|$)/.exec(address)?.[1])
}

export const contentPath = (file: FileRecord) => pathOf(file._id)

export async function storeFile(name: string, mimetype: string, content: Uint8Array, owner: string | null): Promise<FileRecord> {
  const _id = newId()
  await mkdir(folder(), { recursive: true })
  await writeFile(pathOf(_id), content)
  // A name that is cut may begin with half a sign.
  const filename = name.slice(-120).replace(/[/\\\p{Cc}\p{Cs}]/gu, '_') || 'file'
  return files.insert({ _id, filename, mimetype, size: content.byteLength, owner })
}

async function readForm(request: IncomingMessage): Promise<FormData> {
  const body = await readBody(request, settings.maxUploadBytes)
  try {
    return await new Response(new Uint8Array(body), { headers: { 'Content-Type': request.headers['content-type'] ?? '' } }).formData()
  } catch {
    throw new HttpError(400, 'The upload is broken. Please try again.')
  }
}

export const receiveFile: Handler = async (request, response, _url, context) => {
  // Visitors choose a picture while they sign up.
  const file = (await readForm(request)).get('file')
  if (!(file instanceof File)) throw new HttpError(400, 'The upload has no file.')
  const stored = await storeFile(
    file.name,
    file.type || typeOf(file.name) || 'application/octet-stream',
    new Uint8Array(await file.arrayBuffer()),
    context.viewer?._id ?? null,
  )
  const { filename, mimetype, size } = stored
  return sendJson(request, response, { url: addressOf(stored), filename, mimetype, size })
}

export const describeFile: Handler = (request, response, url) => {
  const file = fileByAddress(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const { filename, mimetype, size } = file
  return sendJson(request, response, { filename, mimetype, size })
}

const SHOWN = /^(image|video|audio)\/|^application\/pdf$|^text\/plain/

export const serveFile: Handler = async (request, response, url) => {
  const file = fileByAddress(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const path = contentPath(file)
  const smaller = await pictureFor(path, file.mimetype, url.searchParams)
  const shown = smaller ? { ...file, mimetype: 'image/webp', size: (await stat(smaller)).size } : file
  return sendFile(request, response, shown, smaller ?? path, url.searchParams.has('dl'))
}

async function sendFile(request: IncomingMessage, response: ServerResponse, file: FileRecord, path: string, download: boolean) {
  const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '')
  const start = range ? Number(range[1]) : 0
  const end = Math.min(range?.[2] ? Number(range[2]) : file.size - 1, file.size - 1)
  if (start > end && file.size > 0) throw new HttpError(416, 'The file is shorter than that.')
  response.writeHead(range ? 206 : 200, {
    'Content-Type': file.mimetype,
    'Content-Length': String(file.size === 0 ? 0 : end - start + 1),
    'Content-Disposition': `${SHOWN.test(file.mimetype) && !download ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.filename)}`,
    'Accept-Ranges': 'bytes',
    ...(range ? { 'Content-Range': `bytes ${start}-${end}/${file.size}` } : {}),
    'Cache-Control': 'private, max-age=31536000, immutable',
    'X-Content-Type-Options': 'nosniff',
    // What people upload is shown, never run with the rights of this site.
    'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; img-src data:; sandbox",
  })
  if (request.method === 'HEAD' || file.size === 0) return response.end()
  await pipeline(createReadStream(path, { start, end }), response).catch(() => response.destroy())
}

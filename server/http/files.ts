import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { contentPath, type FileRecord, findFileByUrl, removeFile, storeFile, urlOfFile } from '../files/fileStore'
import { resizedPicture } from '../files/pictures'
import { rateLimits } from '../limits/rateLimits'
import '../files/references'
import { canUseFeature } from '../permissions'
import { settings } from '../settings'
import type { UserRecord } from '../store/records'
import { HttpError, sendJson } from './body'
import { typeOf } from './clientFiles'
import type { Handler } from './handler'
import { addToRequest } from './memoryQuota'

/** Added to the size of each file for the rate limit, because even tiny files take disk space. */
const FILE_OVERHEAD = 50_000

const NO_PHOTOS = 'You do not have permission to upload photos!'

/**
 * Counts the bytes that arrive, not the announced size. Otherwise a client could use up the limit of everybody at its IP address without
 * uploading anything.
 */
async function* countBytes(request: IncomingMessage, sender: UserRecord | undefined) {
  // Keeps the connection open if storing fails, for example on a full disk, so that the client gets the error.
  for await (const part of request.iterator({ destroyOnReturn: false })) {
    rateLimits.uploadedBytes.consumeFor(sender, part.length)
    // Marks the connection as active. It takes no memory, because the data goes to the disk.
    addToRequest(request, 0)
    yield part
  }
}

/**
 * Stores a file upload. The body is the file, and the query contains its name. Visitors can upload small files, such as a profile picture
 * during the sign-up.
 */
export const receiveFile: Handler = async (request, response, url, context) => {
  const { viewer } = context
  const name = url.searchParams.get('filename') || 'file'
  const size = Number(request.headers['content-length'])
  if (!(size >= 0)) throw new HttpError(411, 'The upload has to state its size.')
  const type = request.headers['content-type'] || typeOf(name) || 'application/octet-stream'
  const isForbidden = (mimetype: string) => /^(image|video)\//.test(mimetype) && !canUseFeature(context.viewer, 'feature_sfl_share_photos')
  if (isForbidden(type)) throw new HttpError(403, NO_PHOTOS)
  const isMember = viewer !== undefined && viewer.type !== 'ephemeral'
  const limit = settings.uploads[isMember ? 'people' : 'visitors']
  if (size > limit) throw new HttpError(413, `This file is too large. The limit is ${limit / 1_000_000} MB.`)
  const sender = isMember ? viewer : undefined
  rateLimits.uploadedBytes.consumeFor(sender, FILE_OVERHEAD)

  const stored = await storeFile(name, type, countBytes(request, sender), viewer?._id ?? null)
  // `context.viewer` is read again, because the user may have logged out during the upload.
  const hasLoggedOut = viewer && !context.viewer
  if (hasLoggedOut || isForbidden(stored.mimetype)) {
    await removeFile(stored._id)
    throw new HttpError(403, hasLoggedOut ? 'Please log in first.' : NO_PHOTOS)
  }
  const { filename, mimetype } = stored
  return sendJson(request, response, { url: urlOfFile(stored), filename, mimetype, size: stored.size })
}

export const describeFile: Handler = (request, response, url) => {
  const file = findFileByUrl(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const { filename, mimetype, size } = file
  return sendJson(request, response, { filename, mimetype, size })
}

const RESIZABLE_TYPES = /^image\/(jpeg|png|webp|gif)$/
// Opened directly, an SVG could show a fake page under our domain, so it is downloaded. Pages can still embed it. The pattern rejects a
// list of several types, of which browsers would use the last.
const INLINE_TYPES = /^((image|video|audio)\/(?!svg)[\w.+-]+|application\/pdf|text\/plain)(\s*;[^,]*)?$/i

// Uploaded files must not run with the permissions of this origin.
const FILE_POLICY = "default-src 'none'; style-src 'unsafe-inline'; img-src data:; sandbox"
// The browser's player loads the file again from its URL, which "sandbox" would prevent. Not for types like "video/x+xml": they may be pages.
const PLAYER_POLICY = "default-src 'none'; style-src 'unsafe-inline'; media-src 'self'"

/** Pictures can be requested in a smaller width: `?width=400`. */
export const serveFile: Handler = async (request, response, url) => {
  const file = findFileByUrl(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const width = Number(url.searchParams.get('width'))
  const quality = Number(url.searchParams.get('quality') ?? 100)
  const path = contentPath(file)
  const sizedPath = width > 0 && RESIZABLE_TYPES.test(file.mimetype) ? await resizedPicture(path, { width, quality }, file.owner) : path
  if (sizedPath === path) return sendFile(request, response, path, file, url.searchParams.has('dl'))
  const { size } = await stat(sizedPath)
  return sendFile(request, response, sizedPath, { ...file, mimetype: 'image/webp', size }, false)
}

async function sendFile(request: IncomingMessage, response: ServerResponse, path: string, file: FileRecord, download: boolean) {
  const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '')
  const start = range ? Number(range[1]) : 0
  const end = Math.min(range?.[2] ? Number(range[2]) : file.size - 1, file.size - 1)
  if (start > end && file.size > 0) throw new HttpError(416, 'The file is shorter than that.')
  response.writeHead(range ? 206 : 200, {
    // Our pages may run scripts from their own origin, so uploads are never served as scripts.
    'Content-Type': /script/i.test(file.mimetype) ? 'application/octet-stream' : file.mimetype,
    'Content-Length': String(file.size === 0 ? 0 : end - start + 1),
    'Content-Disposition': `${INLINE_TYPES.test(file.mimetype) && !download ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.filename)}`,
    'Accept-Ranges': 'bytes',
    ...(range ? { 'Content-Range': `bytes ${start}-${end}/${file.size}` } : {}),
    'Cache-Control': 'private, max-age=31536000, immutable',
    'X-Content-Type-Options': 'nosniff',
    'Content-Security-Policy': /^(video|audio)\/[\w.-]+$/.test(file.mimetype) ? PLAYER_POLICY : FILE_POLICY,
  })
  if (request.method === 'HEAD' || file.size === 0) return response.end()
  await pipeline(createReadStream(path, { start, end }), response).catch(() => response.destroy())
}

import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { addressOf, contentPath, type FileRecord, fileByAddress, removeFile, storeFile } from '../files/fileStore'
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

/** What a file takes beside its content: the disk has room for so many only, however small they are. */
const FILE_OVERHEAD = 50_000

const NO_PHOTOS = 'You do not have permission to upload photos!'

/** What has come counts, not what is announced: somebody would announce much, and nobody else at his place could send anything. */
async function* countBytes(request: IncomingMessage, sender: UserRecord | undefined) {
  // When it can't be kept, on a full disk for one, the sender is still there to be told.
  for await (const part of request.iterator({ destroyOnReturn: false })) {
    rateLimits.uploadedBytes.consumeFor(sender, part.length)
    // It goes to the disk, but shows that somebody is still sending.
    addToRequest(request, 0)
    yield part
  }
}

/** The body is the file, the query its name. Visitors choose a picture while they sign up, and need no more than that. */
export const receiveFile: Handler = async (request, response, url, context) => {
  const { viewer } = context
  const name = url.searchParams.get('filename') || 'file'
  const size = Number(request.headers['content-length'])
  if (!(size >= 0)) throw new HttpError(411, 'The upload has to state its size.')
  const type = request.headers['content-type'] || typeOf(name) || 'application/octet-stream'
  const isForbidden = (mimetype: string) => /^(image|video)\//.test(mimetype) && !canUseFeature(context.viewer, 'feature_sfl_share_photos')
  if (isForbidden(type)) throw new HttpError(403, NO_PHOTOS)
  const isKnown = viewer !== undefined && viewer.type !== 'ephemeral'
  const largest = settings.uploads[isKnown ? 'people' : 'visitors']
  if (size > largest) throw new HttpError(413, `This file is too large. The limit is ${largest / 1_000_000} MB.`)
  const sender = isKnown ? viewer : undefined
  rateLimits.uploadedBytes.consumeFor(sender, FILE_OVERHEAD)

  const stored = await storeFile(name, type, countBytes(request, sender), viewer?._id ?? null)
  const hasLeft = viewer && !context.viewer
  if (hasLeft || isForbidden(stored.mimetype)) {
    await removeFile(stored._id)
    throw new HttpError(403, hasLeft ? 'Please log in first.' : NO_PHOTOS)
  }
  const { filename, mimetype } = stored
  return sendJson(request, response, { url: addressOf(stored), filename, mimetype, size: stored.size })
}

export const describeFile: Handler = (request, response, url) => {
  const file = fileByAddress(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const { filename, mimetype, size } = file
  return sendJson(request, response, { filename, mimetype, size })
}

const RESIZABLE_TYPES = /^image\/(jpeg|png|webp|gif)$/
// Of several types in one line browsers take the last, and a drawing may hold words and links: opened by itself, such a
// "picture" would be a page under our address. Within a page a drawing is seen all the same.
const INLINE_TYPES = /^((image|video|audio)\/(?!svg)[\w.+-]+|application\/pdf|text\/plain)(\s*;[^,]*)?$/i

/** A picture comes in the width that is asked for, `?width=400`. */
export const serveFile: Handler = async (request, response, url) => {
  const file = fileByAddress(url.pathname)
  if (!file) throw new HttpError(404, 'There is no such file.')
  const width = Number(url.searchParams.get('width'))
  const quality = Number(url.searchParams.get('quality') ?? 100)
  const path = contentPath(file)
  const sized = width > 0 && RESIZABLE_TYPES.test(file.mimetype) ? await resizedPicture(path, { width, quality }, file.owner) : path
  if (sized === path) return sendFile(request, response, path, file, url.searchParams.has('dl'))
  const { size } = await stat(sized)
  return sendFile(request, response, sized, { ...file, mimetype: 'image/webp', size }, false)
}

async function sendFile(request: IncomingMessage, response: ServerResponse, path: string, file: FileRecord, download: boolean) {
  const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '')
  const start = range ? Number(range[1]) : 0
  const end = Math.min(range?.[2] ? Number(range[2]) : file.size - 1, file.size - 1)
  if (start > end && file.size > 0) throw new HttpError(416, 'The file is shorter than that.')
  response.writeHead(range ? 206 : 200, {
    // Our pages run the scripts of their own site: what people upload is none.
    'Content-Type': /script/i.test(file.mimetype) ? 'application/octet-stream' : file.mimetype,
    'Content-Length': String(file.size === 0 ? 0 : end - start + 1),
    'Content-Disposition': `${INLINE_TYPES.test(file.mimetype) && !download ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.filename)}`,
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

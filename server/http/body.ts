import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { addToRequest } from './memoryQuota'

const compressGzip = promisify(gzip)
const compressBrotli = promisify(brotliCompress)

const isWorthCompressing = (body: string | Buffer, type = '') => body.length > 2000 && /json|text|javascript|svg/.test(type)

/** A response body that is sent many times. */
export interface CachedBody {
  body: Buffer
  type: string
  compressed?: Compressed
}

interface Compressed {
  gzip: Buffer
  br?: Buffer
}

export async function cacheBody(body: Buffer, type: string): Promise<CachedBody> {
  if (!isWorthCompressing(body, type)) return { body, type }
  const compressed: Compressed = { gzip: await compressGzip(body) }
  // Brotli is about 15% smaller, but so slow that the first requests get gzip.
  compressBrotli(body).then((smallest) => {
    compressed.br = smallest
  })
  return { body, type, compressed }
}

export const UNFRAMED = { 'Content-Security-Policy': "frame-ancestors 'self'" }

/** An error that is sent to the client with its status code. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message)
  }
}

export async function readBody(request: IncomingMessage, limit: number): Promise<Buffer> {
  if (Number(request.headers['content-length'] ?? 0) > limit) throw new HttpError(413, 'The request is too large.')
  const parts: Buffer[] = []
  let size = 0
  for await (const part of request) {
    size += part.length
    if (size > limit) throw new HttpError(413, 'The request is too large.')
    addToRequest(request, part.length)
    parts.push(part)
  }
  return Buffer.concat(parts)
}

export function parseObject(body: Buffer): Record<string, unknown> {
  try {
    const value = JSON.parse(body.toString())
    if (typeof value === 'object' && value !== null && !Array.isArray(value)) return value
  } catch {
    // Falls through to the error below.
  }
  throw new HttpError(400, 'The request must be a JSON object.')
}

export const readJson = async (request: IncomingMessage, limit: number) => parseObject(await readBody(request, limit))

export async function send(
  request: IncomingMessage,
  response: ServerResponse,
  body: string | Buffer,
  headers: Record<string, string>,
  status = 200,
  compressed?: Compressed,
) {
  // Buffers are cached files, which all responses share, or results that `sendResult` has already counted.
  if (typeof body === 'string') addToRequest(request, body.length)
  const accepted = String(request.headers['accept-encoding'])
  if (compressed?.br && /\bbr\b/.test(accepted)) {
    body = compressed.br
    headers = { ...headers, 'Content-Encoding': 'br', Vary: 'Accept-Encoding, Origin' }
  } else if (isWorthCompressing(body, headers['Content-Type']) && /\bgzip\b/.test(accepted)) {
    body = compressed?.gzip ?? (await compressGzip(body, { level: 4 }))
    headers = { ...headers, 'Content-Encoding': 'gzip', Vary: 'Accept-Encoding, Origin' }
  }
  response.writeHead(status, { 'X-Content-Type-Options': 'nosniff', ...headers, 'Content-Length': String(Buffer.byteLength(body)) })
  response.end(request.method === 'HEAD' ? undefined : body)
}

export function sendResult(request: IncomingMessage, response: ServerResponse, json: string | Buffer, status = 200) {
  if (typeof json !== 'string') addToRequest(request, json.length)
  return send(request, response, json, { 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' }, status)
}

export const sendJson = (request: IncomingMessage, response: ServerResponse, value: unknown, status = 200) =>
  sendResult(request, response, JSON.stringify(value), status)

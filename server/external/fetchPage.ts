import { lookup as resolveName } from 'node:dns'
import { type IncomingMessage, request as requestHttp } from 'node:http'
import { request as requestHttps } from 'node:https'
import { isIP, type LookupFunction } from 'node:net'
import { isPublicAddress } from './publicAddress'

const MAX_BYTES = 512_000
const MAX_REDIRECTS = 4
const TIMEOUT = 5_000

export interface Page {
  /** The URL after all redirects. */
  url: URL
  type: string
  text: string
}

/** Only connects to allowed IP addresses, so that a host name can't resolve to a private one after it was checked. */
const restrictedLookup =
  (isAllowed: (address: string) => boolean): LookupFunction =>
  (name, options, callback) =>
    resolveName(name, { ...options, all: true }, (error, found) => {
      const allowed = error ? [] : found.filter(({ address }) => isAllowed(address))
      if (allowed.length === 0) callback(error ?? new Error(`${name} has no public address`), '')
      else if (options.all) callback(null, allowed)
      else callback(null, allowed[0].address, allowed[0].family)
    })

function open(url: URL, isAllowed: (address: string) => boolean, signal: AbortSignal): Promise<IncomingMessage> {
  // An IP address in the URL needs no lookup, so check it here.
  const host = url.hostname.replace(/^\[|\]$/g, '')
  if (isIP(host) && !isAllowed(host)) return Promise.reject(new Error(`${host} is not a public address`))
  return new Promise((resolve, reject) => {
    const headers = { Accept: 'text/html,image/*', 'Accept-Encoding': 'identity', 'User-Agent': 'Mozilla/5.0 (compatible; link preview)' }
    const request = url.protocol === 'https:' ? requestHttps : requestHttp
    request(url, { agent: false, headers, lookup: restrictedLookup(isAllowed), signal }, resolve)
      .on('error', reject)
      .end()
  })
}

async function read(response: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  let size = 0
  for await (const part of response) {
    parts.push(part)
    size += part.length
    if (size >= MAX_BYTES) break
  }
  return Buffer.concat(parts).subarray(0, MAX_BYTES)
}

function decode(content: Buffer, type: string): string {
  try {
    return new TextDecoder(/charset=["']?([\w-]+)/i.exec(type)?.[1]).decode(content)
  } catch {
    return content.toString()
  }
}

/** Reads the beginning of a web page. Each redirect is checked like the first URL. */
export async function fetchPage(startUrl: URL, isAllowed = isPublicAddress): Promise<Page> {
  const signal = AbortSignal.timeout(TIMEOUT)
  let url = startUrl
  for (let step = 0; step <= MAX_REDIRECTS; step++) {
    if (url.protocol !== 'http:' && url.protocol !== 'https:') break
    const response = await open(url, isAllowed, signal)
    const { statusCode = 0, headers } = response
    const type = headers['content-type'] ?? ''
    if (statusCode >= 300 && statusCode < 400 && headers.location) {
      response.destroy()
      url = new URL(headers.location, url)
      continue
    }
    if (statusCode !== 200 || !/^(text\/html|application\/xhtml)/i.test(type)) {
      response.destroy()
      if (statusCode !== 200) break
      return { url, type, text: '' }
    }
    return { url, type, text: decode(await read(response), type) }
  }
  throw new Error(`${startUrl.host} has no page at this URL`)
}

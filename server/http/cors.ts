import type { IncomingMessage, ServerResponse } from 'node:http'
import { settings } from '../settings'

/** The mobile app's pages are stored on the phone. */
const PHONE = /^(capacitor|https?):\/\/localhost$/

function isOwnOrigin(origin: string): boolean {
  if (PHONE.test(origin)) return true
  const { rootUrl, questUrl, hosts } = settings
  const ours = [...hosts, ...[rootUrl, questUrl].flatMap((address) => (address ? new URL(address).host : []))]
  return URL.canParse(origin) && ours.includes(new URL(origin).host)
}

/** Lets our pages on other hosts read responses. Returns true if it has answered a preflight request. */
export function handleCors({ method, headers }: IncomingMessage, response: ServerResponse): boolean {
  const { origin } = headers
  response.setHeader('Vary', 'Origin')
  if (!origin || !isOwnOrigin(origin)) return false
  response.setHeader('Access-Control-Allow-Origin', origin)
  const wanted = headers['access-control-request-headers']
  if (method !== 'OPTIONS' || !headers['access-control-request-method']) return false
  response
    .writeHead(204, {
      'Access-Control-Allow-Methods': 'GET, POST',
      'Access-Control-Max-Age': '86400',
      ...(wanted && { 'Access-Control-Allow-Headers': wanted }),
    })
    .end()
  return true
}

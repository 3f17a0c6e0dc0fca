import type { IncomingMessage, ServerResponse } from 'node:http'
import { settings } from '../settings'

/** The mobile app loads its pages from the phone itself. */
const PHONE_APP = /^(capacitor|https?):\/\/localhost$/

function isOwnOrigin(origin: string): boolean {
  if (PHONE_APP.test(origin)) return true
  const { rootUrl, questUrl, hosts } = settings
  const hostNames = [...hosts, ...[rootUrl, questUrl].flatMap((address) => (address ? new URL(address).host : []))]
  return URL.canParse(origin) && hostNames.includes(new URL(origin).host)
}

/** Lets our pages on other hosts read responses. Returns true if it has answered a preflight request. */
export function handleCors({ method, headers }: IncomingMessage, response: ServerResponse): boolean {
  const { origin } = headers
  response.setHeader('Vary', 'Origin')
  if (!origin || !isOwnOrigin(origin)) return false
  response.setHeader('Access-Control-Allow-Origin', origin)
  const requestedHeaders = headers['access-control-request-headers']
  if (method !== 'OPTIONS' || !headers['access-control-request-method']) return false
  response
    .writeHead(204, {
      'Access-Control-Allow-Methods': 'GET, POST',
      'Access-Control-Max-Age': '86400',
      ...(requestedHeaders && { 'Access-Control-Allow-Headers': requestedHeaders }),
    })
    .end()
  return true
}

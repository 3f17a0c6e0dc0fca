import { AsyncLocalStorage } from 'node:async_hooks'
import type { IncomingMessage } from 'node:http'
import { logInfo } from '../log'
import { settings } from '../settings'

let isProxyWarningLogged = false

/** The client's IP address, for rate limits and queues. X-Forwarded-For can be forged, so only entries of our own proxies count. */
export function callerOf(request: IncomingMessage): string {
  const forwarded = String(request.headers['x-forwarded-for'] ?? '').split(',')
  if (forwarded[0] && settings.proxies === 0 && !isProxyWarningLogged) {
    isProxyWarningLogged = true
    logInfo('This server is behind a proxy. Set PROXIES=1, or everybody who comes through it shares one rate limit.')
  }
  // A reset connection has no address any more. An empty caller would be the server itself, which has no rate limits.
  const hops = [...forwarded.map((hop) => hop.trim()).filter(Boolean), request.socket.remoteAddress ?? 'disconnected']
  const address = (hops.at(-1 - settings.proxies) ?? hops[0]!).replace(/^::ffff:/, '')
  if (!address.includes(':')) return address
  // The owner of an IPv6 network can use any address in it, so the whole network counts as one client.
  const [beginning = '', end] = address.split('::')
  return [...beginning.split(':'), ...(end === undefined ? [] : ['0', '0', '0'])].slice(0, 4).join(':')
}

const callerStorage = new AsyncLocalStorage<string>()

export const runAsCaller = <Result>(caller: string, work: () => Result) => callerStorage.run(caller, work)

/** The IP address of the client whose request is being handled. Empty for work that the server starts itself. */
export const currentCaller = () => callerStorage.getStore() ?? ''

import { AsyncLocalStorage } from 'node:async_hooks'
import type { IncomingMessage } from 'node:http'
import { settings } from '../settings'

let isNoted = false

function noteProxy() {
  if (!isNoted)
    console.error(
      'A request came through a proxy. If it is one of yours, please set PROXIES=1: without it all its visitors are one caller.',
    )
  isNoted = true
}

/** From where a request comes. Everybody can write a proxy's header, so that only those of our own proxies count. */
export function callerOf(request: IncomingMessage): string {
  const told = String(request.headers['x-forwarded-for'] ?? '').split(',')
  if (told[0] && settings.proxies === 0) noteProxy()
  const hops = [...told.map((hop) => hop.trim()).filter(Boolean), request.socket.remoteAddress ?? '']
  const address = (hops.at(-1 - settings.proxies) ?? hops[0] ?? '').replace(/^::ffff:/, '')
  if (!address.includes(':')) return address
  // Whoever has one address of the long kind has all with the same beginning.
  const [beginning = '', end] = address.split('::')
  return [...beginning.split(':'), ...(end === undefined ? [] : ['0', '0', '0'])].slice(0, 4).join(':')
}

const asking = new AsyncLocalStorage<string>()

export const asCaller = <Result>(caller: string, work: () => Result) => asking.run(caller, work)

/** Who is being answered; nobody when the server does something by itself. */
export const callerNow = () => asking.getStore() ?? ''

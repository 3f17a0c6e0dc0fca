import { AsyncLocalStorage } from 'node:async_hooks'
import type { IncomingMessage } from 'node:http'
import { settings } from '../settings'

/** From where a request comes. Everybody can write a proxy's header, so that only those of our own proxies count. */
export function callerOf(request: IncomingMessage): string {
  const told = String(request.headers['x-forwarded-for'] ?? '').split(',')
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

const waiting = new Map<string, (() => void)[]>()

function next() {
  const [caller, turns] = waiting.entries().next().value!
  waiting.delete(caller)
  turns.shift()!()
  if (turns.length > 0) waiting.set(caller, turns)
  if (waiting.size > 0) setImmediate(next)
}

/** Callers take turns, so that whoever asks a thousand things at once makes only himself wait. */
export function turnOf(caller: string): Promise<void> {
  return new Promise((resolve) => {
    if (waiting.size === 0) setImmediate(next)
    const turns = waiting.get(caller)
    if (turns) turns.push(resolve)
    else waiting.set(caller, [resolve])
  })
}

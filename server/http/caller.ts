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

/** For what only a few can do at once. Callers take turns, so that whoever asks for a thousand things makes only himself wait. */
export class Turns {
  private readonly waiting = new Map<string, (() => void)[]>()

  constructor(private free: number) {}

  async take(): Promise<void> {
    if (this.free > 0) {
      this.free -= 1
      return
    }
    const caller = callerNow()
    await new Promise<void>((resolve) => this.waiting.set(caller, [...(this.waiting.get(caller) ?? []), resolve]))
  }

  giveBack() {
    const [next] = this.waiting
    if (!next) {
      this.free += 1
      return
    }
    const [caller, [goOn, ...others]] = next
    this.waiting.delete(caller)
    if (others.length > 0) this.waiting.set(caller, others)
    goOn?.()
  }
}

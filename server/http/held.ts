import type { IncomingMessage, ServerResponse } from 'node:http'
import { memory } from '../settings'

/** Bytes for one person, or for all visitors and newcomers at one place. Six hundred pages of a school are open with half of it. */
const MOST_FOR_ONE = 64_000_000
/** Bytes for everybody together. */
const MOST = memory / 4

interface Share {
  bytes: number
  /** Who has been silent longest stands first. */
  loads: Set<Load>
}

const shares = new Map<string, Share>()
let all = 0

const largest = () => [...shares.values()].reduce((most, each) => (each.bytes > most.bytes ? each : most))

/**
 * What is kept in memory for a connection: a question that is still coming, an answer on its way, what somebody listens to.
 * Nobody finds the door closed because it is too much: of those that take as much as others, the one that has been silent longest
 * gives way. A page that listens comes again by itself, and whoever sends something over a slow line isn't silent.
 */
export class Load {
  bytes = 0
  private readonly share: Share

  constructor(
    private readonly who: string,
    readonly leave: () => void,
  ) {
    this.share = shares.get(who) ?? { bytes: 0, loads: new Set() }
    this.share.loads.add(this)
    shares.set(who, this.share)
  }

  add(bytes: number) {
    if (!this.share.loads.delete(this)) return
    this.share.loads.add(this)
    this.count(bytes)
    while (this.share.bytes > MOST_FOR_ONE) giveWay(this.share)
    while (all > MOST) giveWay(largest())
  }

  end() {
    if (!this.share.loads.delete(this)) return
    this.count(-this.bytes)
    if (this.share.loads.size === 0) shares.delete(this.who)
  }

  private count(bytes: number) {
    this.bytes += bytes
    this.share.bytes += bytes
    all += bytes
  }
}

function giveWay({ bytes, loads }: Share) {
  const much = bytes / loads.size / 2
  for (const load of loads) {
    if (load.bytes < much) continue
    load.end()
    return load.leave()
  }
}

/** What a request takes beside its text. */
const REQUEST = 20_000

const requests = new WeakMap<IncomingMessage, Load>()

/** From now on what is kept for a request counts, until it is answered. */
export function countFor(who: string, request: IncomingMessage, response: ServerResponse) {
  const load = new Load(who, () => request.socket.destroy())
  response.once('close', () => load.end())
  requests.set(request, load)
  load.add(REQUEST)
}

export const keepFor = (request: IncomingMessage, bytes: number) => requests.get(request)?.add(bytes)

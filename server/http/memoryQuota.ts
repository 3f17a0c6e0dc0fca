import type { IncomingMessage, ServerResponse } from 'node:http'
import { memory } from '../settings'

/** Bytes for one person, or for all visitors and newcomers at one place. Six hundred pages of a school are open with half of it. */
const MAX_PER_CLIENT = 64_000_000
/** Bytes for everybody together. */
const MAX_TOTAL = memory / 4

interface Quota {
  bytes: number
  /** Who has been silent longest stands first. */
  connections: Set<ConnectionMemory>
}

const quotas = new Map<string, Quota>()
let totalBytes = 0

const largestQuota = () => [...quotas.values()].reduce((most, each) => (each.bytes > most.bytes ? each : most))

/**
 * What is kept in memory for a connection: a question that is still coming, an answer on its way, what somebody listens to.
 * Nobody finds the door closed because it is too much: of those that take as much as others, the one that has been silent longest
 * gives way. A page that listens comes again by itself, and whoever sends something over a slow line isn't silent.
 */
export class ConnectionMemory {
  bytes = 0
  private readonly quota: Quota

  constructor(
    private readonly client: string,
    readonly disconnect: () => void,
  ) {
    this.quota = quotas.get(client) ?? { bytes: 0, connections: new Set() }
    this.quota.connections.add(this)
    quotas.set(client, this.quota)
  }

  add(bytes: number) {
    if (!this.quota.connections.delete(this)) return
    this.quota.connections.add(this)
    this.count(bytes)
    while (this.quota.bytes > MAX_PER_CLIENT) disconnectIdle(this.quota)
    while (totalBytes > MAX_TOTAL) disconnectIdle(largestQuota())
  }

  release() {
    if (!this.quota.connections.delete(this)) return
    this.count(-this.bytes)
    if (this.quota.connections.size === 0) quotas.delete(this.client)
  }

  private count(bytes: number) {
    this.bytes += bytes
    this.quota.bytes += bytes
    totalBytes += bytes
  }
}

function disconnectIdle({ bytes, connections }: Quota) {
  const much = bytes / connections.size / 2
  for (const connection of connections) {
    if (connection.bytes < much) continue
    connection.release()
    return connection.disconnect()
  }
}

/** What a request takes beside its text. */
const REQUEST_OVERHEAD = 20_000

const requests = new WeakMap<IncomingMessage, ConnectionMemory>()

/** From now on what is kept for a request counts, until it is answered. */
export function trackRequest(who: string, request: IncomingMessage, response: ServerResponse) {
  const connection = new ConnectionMemory(who, () => request.socket.destroy())
  response.once('close', () => connection.release())
  requests.set(request, connection)
  connection.add(REQUEST_OVERHEAD)
}

export const addToRequest = (request: IncomingMessage, bytes: number) => requests.get(request)?.add(bytes)

import type { IncomingMessage, ServerResponse } from 'node:http'
import { memory } from '../settings'

/**
 * Bytes for one user, or for all visitors and new accounts at one IP address. This is enough for 1,200 open pages, for example at a school.
 */
const MAX_PER_CLIENT = 64_000_000
/** Bytes for all clients together. */
const MAX_TOTAL = memory / 4

interface Quota {
  bytes: number
  /** The connection that has been idle longest comes first. */
  connections: Set<ConnectionMemory>
}

const quotas = new Map<string, Quota>()
let totalBytes = 0

const largestQuota = () => [...quotas.values()].reduce((largest, each) => (each.bytes > largest.bytes ? each : largest))

/**
 * Counts the memory that a connection takes for requests, responses and subscriptions. When a client exceeds its quota, new
 * requests are still accepted, but the large connection that has been idle longest is closed. Pages reconnect by themselves.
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
  const minBytes = bytes / connections.size / 2
  for (const connection of connections) {
    if (connection.bytes < minBytes) continue
    connection.release()
    return connection.disconnect()
  }
}

/** The memory that a request takes besides its text, in bytes. */
const REQUEST_OVERHEAD = 20_000

const requests = new WeakMap<IncomingMessage, ConnectionMemory>()

/** Counts the memory of a request until its response has been sent. */
export function trackRequest(client: string, request: IncomingMessage, response: ServerResponse) {
  const connection = new ConnectionMemory(client, () => request.socket.destroy())
  response.once('close', () => connection.release())
  requests.set(request, connection)
  connection.add(REQUEST_OVERHEAD)
}

export const addToRequest = (request: IncomingMessage, bytes: number) => requests.get(request)?.add(bytes)

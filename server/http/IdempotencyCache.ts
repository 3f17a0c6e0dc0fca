import { createHash } from 'node:crypto'

/** How long a result is kept for retries, in ms. */
const LIFETIME = 30 * 60_000
/** Size of the results per user and in total, in characters. The oldest results, or all of the least recently active user, go first. */
const MAX_PER_USER = 1_000_000
const MAX_TOTAL = 100_000_000
/** All visitors share one quota. It is larger, so that many sign-ups by one person can't evict the results of a whole class. */
const VISITORS = 'visitors'
const MAX_FOR_VISITORS = 20_000_000
/** The memory that a cached result takes besides its text, in characters. Most texts are shorter than this. */
const ENTRY_SIZE = 500

interface CachedResult<Result> {
  /** JSON once the request is done, which takes much less memory than the object. */
  result: Promise<Result> | string
  /** Must be cleared when the entry is removed earlier, or its closure would keep the result in memory. */
  timer?: NodeJS.Timeout
}

interface UserResults<Result> {
  byRequest: Map<string, CachedResult<Result>>
  size: number
}

/** Pending results are only counted once they are done. */
const sizeOf = ({ result }: CachedResult<unknown>) => (typeof result === 'string' ? result.length + ENTRY_SIZE : 0)

const digestOf = (variables: unknown) =>
  createHash('sha256')
    .update(JSON.stringify(variables ?? null))
    .digest('base64url')

/** Makes retries harmless: a mutation that is sent again with the same idempotency key gets the result of the first attempt. */
export class IdempotencyCache<Result extends { errors?: unknown }> {
  /** The most recently active user comes last. */
  private readonly users = new Map<string, UserResults<Result>>()
  private totalSize = 0

  async run(userId: string | undefined, key: unknown, variables: unknown, execute: () => Promise<Result>): Promise<Result> {
    if (typeof key !== 'string' || key.length > 100) return execute()
    // Visitors are told apart by the key and a hash of everything they sent, including the new password.
    const request = `${key} ${digestOf(variables)}`
    const user = userId ?? VISITORS
    const userResults = this.users.get(user) ?? { byRequest: new Map<string, CachedResult<Result>>(), size: 0 }
    this.users.delete(user)
    this.users.set(user, userResults)
    const cached = userResults.byRequest.get(request)
    if (cached) return typeof cached.result === 'string' ? JSON.parse(cached.result) : cached.result
    const pending = execute()
    const entry: CachedResult<Result> = { result: pending }
    userResults.byRequest.set(request, entry)
    const result = await pending.catch(() => undefined)
    // A failed request has changed nothing.
    if (!result || result.errors) this.remove(user, request)
    else if (userResults.byRequest.get(request) === entry) {
      entry.result = JSON.stringify(result)
      this.addSize(userResults, sizeOf(entry))
      entry.timer = setTimeout(() => this.remove(user, request), LIFETIME).unref()
      this.evict(user, userResults)
    }
    return pending
  }

  private evict(user: string, userResults: UserResults<Result>) {
    const limit = user === VISITORS ? MAX_FOR_VISITORS : MAX_PER_USER
    for (const [request, entry] of userResults.byRequest) {
      if (userResults.size <= limit) break
      if (sizeOf(entry) > 0) this.remove(user, request)
    }
    for (const [oldest, { byRequest }] of this.users) {
      if (this.totalSize <= MAX_TOTAL) break
      for (const [request, entry] of byRequest) if (sizeOf(entry) > 0) this.remove(oldest, request)
    }
  }

  private remove(user: string, request: string) {
    const userResults = this.users.get(user)
    const entry = userResults?.byRequest.get(request)
    if (!userResults || !entry) return
    this.addSize(userResults, -sizeOf(entry))
    clearTimeout(entry.timer)
    userResults.byRequest.delete(request)
    if (userResults.byRequest.size === 0) this.users.delete(user)
  }

  private addSize(userResults: UserResults<Result>, size: number) {
    userResults.size += size
    this.totalSize += size
  }
}

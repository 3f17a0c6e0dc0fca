import { createHash } from 'node:crypto'

/** How long a result is kept for retries, in ms. */
const LIFETIME = 30 * 60_000
/** Characters of the results per user, and in total. The oldest are dropped first. */
const MAX_PER_USER = 1_000_000
const MAX_TOTAL = 100_000_000
/** All visitors share one entry. It is larger, so that many sign-ups by one person can't evict the results of a whole class. */
const VISITORS = 'visitors'
const MAX_FOR_VISITORS = 20_000_000

interface CachedResult<Answer> {
  /** Text once it is there, which takes much less memory than the object. */
  result: Promise<Answer> | string
  /** Must be cleared when the entry is removed earlier, or its closure would keep the result in memory. */
  timer?: NodeJS.Timeout
}

const lengthOf = ({ result }: CachedResult<unknown>) => (typeof result === 'string' ? result.length : 0)

const digestOf = (variables: unknown) =>
  createHash('sha256')
    .update(JSON.stringify(variables ?? null))
    .digest('base64url')

/** Makes retries harmless: a mutation that is sent again with the same idempotency key gets the result of the first attempt. */
export class IdempotencyCache<Answer extends { errors?: unknown }> {
  /** Results by user and request. The most recently active user comes last. */
  private readonly byUser = new Map<string, Map<string, CachedResult<Answer>>>()
  private totalLength = 0

  async run(userId: string | undefined, key: unknown, variables: unknown, answer: () => Promise<Answer>): Promise<Answer> {
    if (typeof key !== 'string' || key.length > 100) return answer()
    const question = `${key} ${digestOf(variables)}`
    // Visitors are told apart by the key and a hash of everything they sent, including the new password.
    const person = userId ?? VISITORS
    const own = this.byUser.get(person) ?? new Map<string, CachedResult<Answer>>()
    this.byUser.delete(person)
    this.byUser.set(person, own)
    const known = own.get(question)
    if (known) return typeof known.result === 'string' ? JSON.parse(known.result) : known.result
    const coming = answer()
    const first: CachedResult<Answer> = { result: coming }
    own.set(question, first)
    const done = await coming.catch(() => undefined)
    // A failed request has changed nothing.
    if (!done || done.errors) this.remove(person, question)
    else if (own.get(question) === first) {
      first.result = JSON.stringify(done)
      this.totalLength += first.result.length
      first.timer = setTimeout(() => this.remove(person, question), LIFETIME).unref()
      this.evict(person, own)
    }
    return coming
  }

  private evict(person: string, own: Map<string, CachedResult<Answer>>) {
    let letters = [...own.values()].reduce((sum, each) => sum + lengthOf(each), 0)
    for (const [question, first] of own) {
      if (letters <= (person === VISITORS ? MAX_FOR_VISITORS : MAX_PER_USER)) break
      letters -= lengthOf(first)
      this.remove(person, question)
    }
    for (const [oldest, answers] of this.byUser) {
      if (this.totalLength <= MAX_TOTAL) break
      for (const question of answers.keys()) this.remove(oldest, question)
    }
  }

  private remove(person: string, question: string) {
    const own = this.byUser.get(person)
    const first = own?.get(question)
    if (!own || !first) return
    this.totalLength -= lengthOf(first)
    clearTimeout(first.timer)
    own.delete(question)
    if (own.size === 0) this.byUser.delete(person)
  }
}

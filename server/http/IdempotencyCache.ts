import { createHash } from 'node:crypto'

/** Whoever tries again does it within that time. */
const LIFETIME = 30 * 60_000
/** Letters of what is kept for one person, and for all. The oldest go first. */
const MAX_PER_USER = 1_000_000
const MAX_TOTAL = 100_000_000
/** All whom nobody knows yet. Who makes as many accounts as one place may, pushes no class out that signs up meanwhile. */
const VISITORS = 'visitors'
const MAX_FOR_VISITORS = 20_000_000

interface CachedResult<Answer> {
  /** As text once it is there, which takes a fraction of the room. */
  result: Promise<Answer> | string
  /** Removes the entry. It has to be cleared when the entry is removed earlier, since it holds the text. */
  timer?: NodeJS.Timeout
}

const lengthOf = ({ result }: CachedResult<unknown>) => (typeof result === 'string' ? result.length : 0)

const digestOf = (variables: unknown) =>
  createHash('sha256')
    .update(JSON.stringify(variables ?? null))
    .digest('base64url')

/** Gives a second try the answer of the first, where a client says by a key that it asks for the same again. */
export class IdempotencyCache<Answer extends { errors?: unknown }> {
  /** By person and question; who has asked last comes last. */
  private readonly byUser = new Map<string, Map<string, CachedResult<Answer>>>()
  private totalLength = 0

  async run(userId: string | undefined, key: unknown, variables: unknown, answer: () => Promise<Answer>): Promise<Answer> {
    if (typeof key !== 'string' || key.length > 100) return answer()
    const question = `${key} ${digestOf(variables)}`
    // Whoever makes an account is nobody yet. He is known by his key and by all that he sends, his new password included.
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
    // What was refused has made nothing.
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

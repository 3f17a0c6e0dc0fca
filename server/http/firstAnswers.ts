import type { ExecutionResult } from 'graphql'

/** Whoever tries again does it within that time. */
const KEPT = 30 * 60_000
/** Letters of what is kept for one person, and for all. The oldest go first. */
const MOST_FOR_ONE = 1_000_000
const MOST = 100_000_000

interface First {
  answer: Promise<ExecutionResult>
  letters: number
}

/** Gives a second try the answer of the first, where a client says by a key that it asks for the same again. */
export class FirstAnswers {
  /** By person and key; who has asked last comes last. */
  private readonly people = new Map<string, Map<string, First>>()
  private letters = 0

  async find(userId: string | undefined, key: unknown, answer: () => Promise<ExecutionResult>): Promise<ExecutionResult> {
    if (!userId || typeof key !== 'string' || key.length > 100) return answer()
    const own = this.people.get(userId) ?? new Map<string, First>()
    this.people.delete(userId)
    this.people.set(userId, own)
    const known = own.get(key)
    if (known) return known.answer
    const first = { answer: answer(), letters: 0 }
    own.set(key, first)
    const done = await first.answer.catch(() => undefined)
    // What was refused has made nothing.
    if (!done || done.errors) this.forget(userId, key)
    else {
      first.letters = JSON.stringify(done).length
      this.letters += first.letters
      this.makeRoom(userId, own)
      setTimeout(() => own.get(key) === first && this.forget(userId, key), KEPT).unref()
    }
    return first.answer
  }

  private makeRoom(userId: string, own: Map<string, First>) {
    let letters = [...own.values()].reduce((sum, each) => sum + each.letters, 0)
    for (const [key, first] of own) {
      if (letters <= MOST_FOR_ONE) break
      letters -= first.letters
      this.forget(userId, key)
    }
    for (const [person, answers] of this.people) {
      if (this.letters <= MOST) break
      for (const key of answers.keys()) this.forget(person, key)
    }
  }

  private forget(userId: string, key: string) {
    const own = this.people.get(userId)
    this.letters -= own?.get(key)?.letters ?? 0
    own?.delete(key)
    if (own?.size === 0) this.people.delete(userId)
  }
}

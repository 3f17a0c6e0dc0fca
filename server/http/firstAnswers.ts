import { createHash } from 'node:crypto'

/** Whoever tries again does it within that time. */
const KEPT = 30 * 60_000
/** Letters of what is kept for one person, and for all. The oldest go first. */
const MOST_FOR_ONE = 1_000_000
const MOST = 100_000_000
/** All whom nobody knows yet. Who makes as many accounts as one place may, pushes no class out that signs up meanwhile. */
const VISITORS = 'visitors'
const MOST_FOR_VISITORS = 20_000_000

interface First<Answer> {
  /** As text once it is there, which takes a fraction of the room. */
  answer: Promise<Answer> | string
  /** Removes the entry. It has to be cleared when the entry is removed earlier, since it holds the text. */
  timer?: NodeJS.Timeout
}

const lettersOf = ({ answer }: First<unknown>) => (typeof answer === 'string' ? answer.length : 0)

const digestOf = (variables: unknown) =>
  createHash('sha256')
    .update(JSON.stringify(variables ?? null))
    .digest('base64url')

/** Gives a second try the answer of the first, where a client says by a key that it asks for the same again. */
export class FirstAnswers<Answer extends { errors?: unknown }> {
  /** By person and question; who has asked last comes last. */
  private readonly people = new Map<string, Map<string, First<Answer>>>()
  private letters = 0

  async find(userId: string | undefined, key: unknown, variables: unknown, answer: () => Promise<Answer>): Promise<Answer> {
    if (typeof key !== 'string' || key.length > 100) return answer()
    const question = `${key} ${digestOf(variables)}`
    // Whoever makes an account is nobody yet. He is known by his key and by all that he sends, his new password included.
    const person = userId ?? VISITORS
    const own = this.people.get(person) ?? new Map<string, First<Answer>>()
    this.people.delete(person)
    this.people.set(person, own)
    const known = own.get(question)
    if (known) return typeof known.answer === 'string' ? JSON.parse(known.answer) : known.answer
    const coming = answer()
    const first: First<Answer> = { answer: coming }
    own.set(question, first)
    const done = await coming.catch(() => undefined)
    // What was refused has made nothing.
    if (!done || done.errors) this.forget(person, question)
    else if (own.get(question) === first) {
      first.answer = JSON.stringify(done)
      this.letters += first.answer.length
      first.timer = setTimeout(() => this.forget(person, question), KEPT).unref()
      this.makeRoom(person, own)
    }
    return coming
  }

  private makeRoom(person: string, own: Map<string, First<Answer>>) {
    let letters = [...own.values()].reduce((sum, each) => sum + lettersOf(each), 0)
    for (const [question, first] of own) {
      if (letters <= (person === VISITORS ? MOST_FOR_VISITORS : MOST_FOR_ONE)) break
      letters -= lettersOf(first)
      this.forget(person, question)
    }
    for (const [oldest, answers] of this.people) {
      if (this.letters <= MOST) break
      for (const question of answers.keys()) this.forget(oldest, question)
    }
  }

  private forget(person: string, question: string) {
    const own = this.people.get(person)
    const first = own?.get(question)
    if (!own || !first) return
    this.letters -= lettersOf(first)
    clearTimeout(first.timer)
    own.delete(question)
    if (own.size === 0) this.people.delete(person)
  }
}

import type { ExecutionResult } from 'graphql'
import { hold } from './held'

/** Whoever tries again does it within that time. */
const KEPT = 30 * 60_000

/** Gives a second try the answer of the first, where a client says by a key that it asks for the same again. */
export class FirstAnswers {
  private readonly answers = new Map<string, Promise<ExecutionResult>>()

  async find(userId: string | undefined, key: unknown, answer: () => Promise<ExecutionResult>): Promise<ExecutionResult> {
    if (!userId || typeof key !== 'string' || key.length > 100) return answer()
    const name = `${userId} ${key}`
    const first = this.answers.get(name)
    if (first) return first
    const running = answer()
    this.answers.set(name, running)
    const done = await running.catch(() => undefined)
    // What was refused has made nothing.
    if (!done || done.errors) this.answers.delete(name)
    else {
      const letGo = hold(JSON.stringify(done).length)
      setTimeout(() => {
        this.answers.delete(name)
        letGo()
      }, KEPT).unref()
    }
    return running
  }
}

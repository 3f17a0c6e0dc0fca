import type { ExecutionResult } from 'graphql'

const KEPT = 2000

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
    for (const old of this.answers.keys()) {
      if (this.answers.size <= KEPT) break
      this.answers.delete(old)
    }
    // What was refused has made nothing.
    const isDone = await running.then(
      ({ errors }) => !errors,
      () => false,
    )
    if (!isDone) this.answers.delete(name)
    return running
  }
}

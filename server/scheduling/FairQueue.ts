import { currentCaller } from '../http/caller'

/** Those who wait as one caller. In each round everybody comes once. */
interface ClientQueue {
  round: number
  /** In which round somebody comes last. */
  lastRounds: Map<string | undefined, number>
  waiting: { round: number; person?: string; resume: () => void }[]
}

/** For what only a few can do at once. Callers take turns, so that whoever asks for a thousand things makes only himself wait. */
export class FairQueue {
  private readonly waiting = new Map<string, ClientQueue>()
  private readonly resuming: { caller: string; resume: () => void }[] = []
  /** A caller stands here once for each of his turns. */
  private readonly active: string[] = []

  constructor(
    private readonly maxActive: number,
    private readonly maxPerClient = 1,
  ) {}

  /** Whoever is in the middle of something may go on before anybody else begins. Many people may be one caller: they take turns as well. */
  acquire(caller = currentCaller(), isResuming = false, person?: string): Promise<void> {
    return new Promise((resume) => {
      if (isResuming) this.resuming.push({ caller, resume })
      else this.enqueue(caller, person, resume)
      this.serveNext()
    })
  }

  private enqueue(caller: string, person: string | undefined, resume: () => void) {
    const queue = this.waiting.get(caller) ?? { round: 0, lastRounds: new Map(), waiting: [] }
    this.waiting.set(caller, queue)
    const round = Math.max(queue.round, (queue.lastRounds.get(person) ?? -1) + 1)
    queue.lastRounds.set(person, round)
    // Nobody can tell visitors apart: whoever comes last is first of them, or he would wait for all that another has asked.
    if (person === undefined) for (const each of queue.waiting) if (each.person === undefined) [each.resume, resume] = [resume, each.resume]
    const later = queue.waiting.findIndex((each) => each.round > round)
    queue.waiting.splice(later < 0 ? queue.waiting.length : later, 0, { round, person, resume })
  }

  release(caller = currentCaller()) {
    if (this.active.includes(caller)) this.active.splice(this.active.indexOf(caller), 1)
    // Whoever has just had a turn comes last.
    const own = this.waiting.get(caller)
    if (own && this.waiting.delete(caller)) this.waiting.set(caller, own)
    this.serveNext()
  }

  async run<Result>(work: () => Promise<Result>, caller = currentCaller(), person?: string): Promise<Result> {
    await this.acquire(caller, false, person)
    return work().finally(() => this.release(caller))
  }

  private serveNext() {
    if (this.active.length === this.maxActive) return
    const begun = this.resuming.shift()
    if (begun) return this.serve(begun.caller, begun.resume)
    const next = [...this.waiting.keys()].find((caller) => this.active.filter((each) => each === caller).length < this.maxPerClient)
    if (next === undefined) return
    const queue = this.waiting.get(next)!
    const { round, resume } = queue.waiting.shift()!
    queue.round = round
    if (queue.waiting.length === 0) this.waiting.delete(next)
    this.serve(next, resume)
  }

  private serve(caller: string, goOn: () => void) {
    this.active.push(caller)
    goOn()
  }
}

/** For what nobody has asked for just now, such as telling listeners. Whoever asks waits for no more than a piece of it. */
export const backgroundQueue = new FairQueue(1)

import { currentCaller } from '../http/caller'

/** Requests of one caller (an IP address). In each round, everybody at that address gets one turn. */
interface ClientQueue {
  round: number
  /** The last round with a request by each person. */
  lastRounds: Map<string | undefined, number>
  waiting: { round: number; person?: string; resume: () => void }[]
}

/** Limits how many tasks run at once. Callers take turns, so a caller with a thousand requests only delays itself. */
export class FairQueue {
  private readonly waiting = new Map<string, ClientQueue>()
  private readonly resuming: { caller: string; resume: () => void }[] = []
  /** Callers of the running tasks, once for each task. */
  private readonly active: string[] = []

  constructor(
    private readonly maxActive: number,
    private readonly maxPerClient = 1,
  ) {}

  /** Waits for a free slot. A task that resumes goes before new ones. People who share an IP address take turns by `person`. */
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
    // Visitors can't be told apart, so the newest request goes first: it may be from somebody who has only this one.
    if (person === undefined) for (const each of queue.waiting) if (each.person === undefined) [each.resume, resume] = [resume, each.resume]
    const later = queue.waiting.findIndex((each) => each.round > round)
    queue.waiting.splice(later < 0 ? queue.waiting.length : later, 0, { round, person, resume })
  }

  release(caller = currentCaller()) {
    if (this.active.includes(caller)) this.active.splice(this.active.indexOf(caller), 1)
    // The caller that just finished comes last.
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

/** For work that no request waits for, such as publishing to subscribers. */
export const backgroundQueue = new FairQueue(1)

import { currentCaller } from '../http/caller'

/** The waiting tasks of one client. People who share an IP address are one client; in each round, each of them gets one turn. */
interface ClientQueue {
  round: number
  /** The last round in which each person has a task. */
  lastRounds: Map<string | undefined, number>
  /** Ordered by round. */
  waiting: { round: number; resume: () => void }[]
  /** The tasks of visitors. They can't be told apart, so the newest goes first: its sender may have only this one. */
  visitors: (() => void)[]
}

/** Limits how many tasks run at once. Clients take turns, so a client with a thousand requests only delays itself. */
export class FairQueue {
  private readonly clients = new Map<string, ClientQueue>()
  private readonly resuming: { client: string; resume: () => void }[] = []
  /** Clients of the running tasks, once for each task. */
  private readonly active: string[] = []

  constructor(
    private readonly maxActive: number,
    private readonly maxPerClient = 1,
  ) {}

  /** Waits for a free slot. A task that resumes goes before new ones. People who share an IP address take turns by `person`. */
  acquire(client = currentCaller(), isResuming = false, person?: string): Promise<void> {
    return new Promise((resume) => {
      if (isResuming) this.resuming.push({ client, resume })
      else this.enqueue(client, person, resume)
      this.startNext()
    })
  }

  private enqueue(client: string, person: string | undefined, resume: () => void) {
    const queue: ClientQueue = this.clients.get(client) ?? { round: 0, lastRounds: new Map(), waiting: [], visitors: [] }
    this.clients.set(client, queue)
    const round = Math.max(queue.round, (queue.lastRounds.get(person) ?? -1) + 1)
    queue.lastRounds.set(person, round)
    const firstOfNextRound = queue.waiting.findIndex((each) => each.round > round)
    const position = firstOfNextRound < 0 ? queue.waiting.length : firstOfNextRound
    if (person === undefined) {
      queue.visitors.push(resume)
      queue.waiting.splice(position, 0, { round, resume: () => queue.visitors.pop()?.() })
    } else queue.waiting.splice(position, 0, { round, resume })
  }

  release(client = currentCaller()) {
    if (this.active.includes(client)) this.active.splice(this.active.indexOf(client), 1)
    // The client that just finished comes last.
    const own = this.clients.get(client)
    if (own && this.clients.delete(client)) this.clients.set(client, own)
    this.startNext()
  }

  async run<Result>(work: () => Promise<Result>, client = currentCaller(), person?: string): Promise<Result> {
    await this.acquire(client, false, person)
    return work().finally(() => this.release(client))
  }

  private startNext() {
    if (this.active.length === this.maxActive) return
    const resumed = this.resuming.shift()
    if (resumed) return this.start(resumed.client, resumed.resume)
    const next = [...this.clients.keys()].find((client) => this.active.filter((each) => each === client).length < this.maxPerClient)
    if (next === undefined) return
    const queue = this.clients.get(next)!
    const { round, resume } = queue.waiting.shift()!
    queue.round = round
    if (queue.waiting.length === 0) this.clients.delete(next)
    this.start(next, resume)
  }

  private start(client: string, resume: () => void) {
    this.active.push(client)
    resume()
  }
}

/** For work that no request waits for, such as publishing to subscribers. */
export const backgroundQueue = new FairQueue(1)

import { currentCaller } from '../http/caller'

/** A waiting task. To abandon it, set `resume` to undefined: its turn is then skipped. */
export interface QueuedTask {
  resume?: () => void
}

/** The waiting tasks of one client. People who share an IP address are one client; in each round, each of them gets one turn. */
interface ClientQueue {
  round: number
  /** The last round in which each person has a task. */
  lastRounds: Map<string | undefined, number>
  /** Ordered by round. */
  waiting: { round: number; next: () => QueuedTask | undefined }[]
  /** The tasks of visitors, who can't be told apart. The newest goes first, so that a visitor with many requests doesn't delay others. */
  newVisitors: QueuedTask[]
  /** Long tasks of visitors, which continue when no new ones are waiting. */
  resumedVisitors: QueuedTask[]
}

const createClientQueue = (): ClientQueue => ({ round: 0, lastRounds: new Map(), waiting: [], newVisitors: [], resumedVisitors: [] })

/** Limits how many tasks run at once. Clients take turns, so a client with a thousand requests only delays itself. */
export class FairQueue {
  private readonly clients = new Map<string, ClientQueue>()
  private readonly resuming: { client: string; task: QueuedTask }[] = []
  /** Clients of the running tasks, once for each task. */
  private readonly active: string[] = []

  constructor(
    private readonly maxActive: number,
    private readonly maxPerClient = 1,
    /** Whether a task that resumes goes before all new ones. */
    private readonly finishesFirst = false,
  ) {}

  /**
   * Waits for a free slot. Long tasks release their slot now and then, and call this again to resume. Several people can share one IP
   * address and so be one `client`: `person` tells them apart.
   */
  acquire(client = currentCaller(), isResuming = false, person?: string, task: QueuedTask = {}): Promise<void> {
    return new Promise((resume) => {
      task.resume = resume
      if (isResuming && this.finishesFirst) this.resuming.push({ client, task })
      else this.enqueue(client, person, task, isResuming)
      this.startNext()
    })
  }

  private enqueue(client: string, person: string | undefined, task: QueuedTask, isResuming: boolean) {
    const queue = this.clients.get(client) ?? createClientQueue()
    this.clients.set(client, queue)
    const round = Math.max(queue.round, (queue.lastRounds.get(person) ?? -1) + 1)
    queue.lastRounds.set(person, round)
    const firstOfNextRound = queue.waiting.findIndex((each) => each.round > round)
    const position = firstOfNextRound < 0 ? queue.waiting.length : firstOfNextRound
    if (person === undefined) {
      const visitors = isResuming ? queue.resumedVisitors : queue.newVisitors
      visitors.push(task)
      queue.waiting.splice(position, 0, { round, next: () => queue.newVisitors.pop() ?? queue.resumedVisitors.pop() })
    } else queue.waiting.splice(position, 0, { round, next: () => task })
  }

  release(client = currentCaller()) {
    if (this.active.includes(client)) this.active.splice(this.active.indexOf(client), 1)
    // Move the client to the end, so that the others have their turn first.
    const queue = this.clients.get(client)
    if (queue && this.clients.delete(client)) this.clients.set(client, queue)
    this.startNext()
  }

  async run<Result>(work: () => Promise<Result>, client = currentCaller(), person?: string): Promise<Result> {
    await this.acquire(client, false, person)
    return work().finally(() => this.release(client))
  }

  private startNext() {
    if (this.active.length === this.maxActive) return
    let next = this.takeNext()
    while (next && !next.task?.resume) next = this.takeNext()
    if (!next) return
    this.active.push(next.client)
    next.task?.resume?.()
  }

  private takeNext(): { client: string; task: QueuedTask | undefined } | undefined {
    const resumed = this.resuming.shift()
    if (resumed) return resumed
    const client = [...this.clients.keys()].find((each) => this.active.filter((other) => other === each).length < this.maxPerClient)
    if (client === undefined) return undefined
    const queue = this.clients.get(client)!
    const { round, next } = queue.waiting.shift()!
    queue.round = round
    if (queue.waiting.length === 0) this.clients.delete(client)
    return { client, task: next() }
  }
}

/**
 * For work that no request waits for, such as publishing to subscribers. Subscribers are served one after the other: if they took turns,
 * all of them would have to wait for the last one.
 */
export const backgroundQueue = new FairQueue(1, 1, true)

/**
 * For messages in open conversations. They don't wait until all inboxes show the previous one, and inboxes don't wait for them either: both
 * queues run at once. A class with new accounts shares one IP address, so a client has several slots, but not all. With more slots, each
 * message in a large chat would delay all other requests.
 */
export const messageQueue = new FairQueue(5, 2)

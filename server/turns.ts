import { callerNow } from './http/caller'

/** Those who wait as one caller. In each round everybody comes once. */
interface Line {
  round: number
  /** In which round somebody comes last. */
  last: Map<string | undefined, number>
  waiting: { round: number; person?: string; goOn: () => void }[]
}

/** For what only a few can do at once. Callers take turns, so that whoever asks for a thousand things makes only himself wait. */
export class Turns {
  private readonly waiting = new Map<string, Line>()
  private readonly inMiddle: { caller: string; goOn: () => void }[] = []
  /** A caller stands here once for each of his turns. */
  private readonly served: string[] = []

  constructor(
    private readonly most: number,
    private readonly mostOfOne = 1,
  ) {}

  /** Whoever is in the middle of something may go on before anybody else begins. Many people may be one caller: they take turns as well. */
  take(caller = callerNow(), isInMiddle = false, person?: string): Promise<void> {
    return new Promise((goOn) => {
      if (isInMiddle) this.inMiddle.push({ caller, goOn })
      else this.queue(caller, person, goOn)
      this.serveNext()
    })
  }

  private queue(caller: string, person: string | undefined, goOn: () => void) {
    const line = this.waiting.get(caller) ?? { round: 0, last: new Map(), waiting: [] }
    this.waiting.set(caller, line)
    const round = Math.max(line.round, (line.last.get(person) ?? -1) + 1)
    line.last.set(person, round)
    // Nobody can tell visitors apart: whoever comes last is first of them, or he would wait for all that another has asked.
    if (person === undefined) for (const each of line.waiting) if (each.person === undefined) [each.goOn, goOn] = [goOn, each.goOn]
    const later = line.waiting.findIndex((each) => each.round > round)
    line.waiting.splice(later < 0 ? line.waiting.length : later, 0, { round, person, goOn })
  }

  giveBack(caller = callerNow()) {
    if (this.served.includes(caller)) this.served.splice(this.served.indexOf(caller), 1)
    // Whoever has just had a turn comes last.
    const own = this.waiting.get(caller)
    if (own && this.waiting.delete(caller)) this.waiting.set(caller, own)
    this.serveNext()
  }

  async run<Result>(work: () => Promise<Result>, caller = callerNow(), person?: string): Promise<Result> {
    await this.take(caller, false, person)
    return work().finally(() => this.giveBack(caller))
  }

  private serveNext() {
    if (this.served.length === this.most) return
    const begun = this.inMiddle.shift()
    if (begun) return this.serve(begun.caller, begun.goOn)
    const next = [...this.waiting.keys()].find((caller) => this.served.filter((each) => each === caller).length < this.mostOfOne)
    if (next === undefined) return
    const line = this.waiting.get(next)!
    const { round, goOn } = line.waiting.shift()!
    line.round = round
    if (line.waiting.length === 0) this.waiting.delete(next)
    this.serve(next, goOn)
  }

  private serve(caller: string, goOn: () => void) {
    this.served.push(caller)
    goOn()
  }
}

/** For what nobody has asked for just now, such as telling listeners. Whoever asks waits for no more than a piece of it. */
export const background = new Turns(1)

import { Brake } from './brake'
import { callerNow } from './http/caller'

/** One thing that takes very long doesn't keep its caller waiting for hours. */
const LONGEST_COUNTED = 500

/**
 * For what only a few can do at once. Each caller does one thing at a time, and who has kept others waiting least goes first, so
 * that whoever asks for a thousand things makes only himself wait.
 */
export class Turns {
  private readonly waiting = new Map<string, (() => void)[]>()
  private readonly inMiddle: { caller: string; goOn: () => void }[] = []
  private readonly served = new Map<string, number>()
  /** What each has had lately, in square milliseconds: one long thing keeps others waiting more than many short ones. */
  private readonly had = new Brake({ times: 1_500_000, pause: 0.2 })

  constructor(private readonly most: number) {}

  /** Whoever is in the middle of something may go on before anybody else begins. */
  take(caller = callerNow(), isInMiddle = false): Promise<void> {
    return new Promise((goOn) => {
      const own = this.waiting.get(caller)
      if (isInMiddle) this.inMiddle.push({ caller, goOn })
      else if (own) own.push(goOn)
      else this.waiting.set(caller, [goOn])
      this.serveNext()
    })
  }

  giveBack(caller = callerNow()) {
    this.had.count(caller, Math.min(performance.now() - this.served.get(caller)!, LONGEST_COUNTED) ** 2)
    this.served.delete(caller)
    // Among equals whoever has just had a turn comes last.
    const own = this.waiting.get(caller)
    if (own && this.waiting.delete(caller)) this.waiting.set(caller, own)
    this.serveNext()
  }

  isBusy = (caller: string) => this.had.left(caller) < 0

  async run<Result>(work: () => Promise<Result>): Promise<Result> {
    await this.take()
    return work().finally(() => this.giveBack())
  }

  private serveNext() {
    if (this.served.size === this.most) return
    const begun = this.inMiddle.shift()
    if (begun) return this.serve(begun.caller, begun.goOn)
    const [first, ...others] = [...this.waiting.keys()].filter((caller) => !this.served.has(caller))
    if (first === undefined) return
    const next = others.reduce((best, each) => (this.had.left(each) > this.had.left(best) ? each : best), first)
    const [goOn, ...later] = this.waiting.get(next)!
    this.waiting.delete(next)
    if (later.length > 0) this.waiting.set(next, later)
    this.serve(next, goOn!)
  }

  private serve(caller: string, goOn: () => void) {
    this.served.set(caller, performance.now())
    goOn()
  }
}

/** For what nobody has asked for just now, such as telling listeners. Whoever asks waits for no more than a piece of it. */
export const background = new Turns(1)

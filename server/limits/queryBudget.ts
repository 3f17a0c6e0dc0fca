import type { GraphQLResolveInfo } from 'graphql'

type Path = GraphQLResolveInfo['path']

/** Of what is left for the answer. What one person has written doesn't keep everybody from what the others have. */
const SHARE_PER_ENTRY = 0.25

/** The entry of the outermost list to which a field belongs. */
function entryOf(path: Path): Path | undefined {
  let entry: Path | undefined
  for (let at: Path | undefined = path; at; at = at.prev) if (typeof at.key === 'number') entry = at
  return entry
}

/** What an answer may still take: milliseconds, and letters. When either is used up, the rest stays empty. */
export class QueryBudget {
  private readonly entries = new WeakMap<Path, QueryBudget>()

  constructor(
    public time: number,
    private characters: number,
    private readonly whole?: QueryBudget,
  ) {}

  /** From what a field takes: its entry's share where it stands in a list, or else the whole. */
  budgetFor(path: Path): QueryBudget {
    const entry = entryOf(path)
    if (!entry) return this
    const known = this.entries.get(entry)
    if (known) return known
    const share = new QueryBudget(this.time * SHARE_PER_ENTRY, this.characters * SHARE_PER_ENTRY, this)
    this.entries.set(entry, share)
    return share
  }

  spend(time: number, letters = 0) {
    this.whole?.spend(Math.max(Math.min(time, this.time), 0), Math.max(Math.min(letters, this.characters), 0))
    this.time -= time
    this.characters -= letters
  }

  get isSpent() {
    return this.time < 0 || this.characters < 0
  }
}

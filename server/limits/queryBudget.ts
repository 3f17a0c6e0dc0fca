import type { GraphQLResolveInfo } from 'graphql'

type Path = GraphQLResolveInfo['path']

/** Each list entry may use this part of the remaining budget, so that one expensive entry doesn't leave the others empty. */
const SHARE_PER_ENTRY = 0.25

/** The entry of the outermost list that contains the field. */
function entryOf(path: Path): Path | undefined {
  let entry: Path | undefined
  for (let at: Path | undefined = path; at; at = at.prev) if (typeof at.key === 'number') entry = at
  return entry
}

/** Limits the time (ms) and size (characters) of one result. When either is used up, the remaining fields are null. */
export class QueryBudget {
  private readonly entries = new WeakMap<Path, QueryBudget>()

  constructor(
    public time: number,
    private characters: number,
    private readonly parent?: QueryBudget,
  ) {}

  /** The budget that a field draws on: its list entry's share, or the whole budget outside of lists. */
  budgetFor(path: Path): QueryBudget {
    const entry = entryOf(path)
    if (!entry) return this
    const existing = this.entries.get(entry)
    if (existing) return existing
    const share = new QueryBudget(this.time * SHARE_PER_ENTRY, this.characters * SHARE_PER_ENTRY, this)
    this.entries.set(entry, share)
    return share
  }

  spend(time: number, characters = 0) {
    this.parent?.spend(Math.max(Math.min(time, this.time), 0), Math.max(Math.min(characters, this.characters), 0))
    this.time -= time
    this.characters -= characters
  }

  get isSpent() {
    return this.time < 0 || this.characters < 0
  }
}

import { setTimeout } from 'node:timers/promises'
import { defaultFieldResolver, type GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { brakes, isNewcomer } from './brake'
import { callerNow } from './http/caller'
import type { Sources, UserRecord } from './records'
import { users } from './records'
import { demand } from './refusal'
import { isOpen, type Session } from './session'
import { background, Turns } from './turns'

/** Milliseconds for which a question may hold up everybody. What the screens ask in a large community takes a tenth of it. */
const LONGEST_ANSWER = 2000
const LONGEST_FOR_NEWCOMERS = 500
/** For whoever has had much of all time lately. */
const LONGEST_FOR_BUSY = 300

/** A page of a chapter in which ten small books lie has half of it. */
const MOST_LETTERS = 5_000_000

const LONG_ANSWER = 50
/** After so many milliseconds an answer lets others have their turn, where a list allows that. Most answers take less. */
const PIECE = 10

const asking = new Turns(1)

type Path = GraphQLResolveInfo['path']

/** What somebody may still have: of the whole answer, or for one entry of a list in it. */
export interface Purse {
  time: number
  letters: number
}

/** Of what is left for the answer. What one person has written doesn't keep everybody from what the others have. */
const SHARE_OF_ENTRY = 0.25

/** The entry of the outermost list to which a field belongs. */
function entryOf(path: Path): Path | undefined {
  let entry: Path | undefined
  for (let at: Path | undefined = path; at; at = at.prev) if (typeof at.key === 'number') entry = at
  return entry
}

/** Who asks. The record is read at each use, since a socket stays open for days. */
export class Context {
  /** What is left of the time for an answer; see `measure`. */
  time = LONGEST_ANSWER
  letters = MOST_LETTERS
  private readonly purses = new WeakMap<Path, Purse>()
  private pieceEnds = Number.POSITIVE_INFINITY
  private partBefore?: Promise<undefined>

  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
    private readonly caller = callerNow(),
    private readonly turns = asking,
  ) {}

  /** To be awaited before each answer, since nobody else is answered meanwhile. Gives up when nobody waits for it any more. */
  async takeTurn(isAwaited = () => true) {
    const { caller, turns, who } = this
    if (!caller) return
    const pause = () => (turns.isBusy(who) && isAwaited() ? brakes.answersToBusy.wait('all') : 0)
    await turns.take(who)
    for (let wait = pause(); wait > 0; wait = pause()) {
      turns.giveBack(who)
      await setTimeout(wait)
      await turns.take(who)
    }
    this.time = turns.isBusy(who) ? LONGEST_FOR_BUSY : who === caller ? LONGEST_FOR_NEWCOMERS : LONGEST_ANSWER
    this.letters = MOST_LETTERS
    this.beginPiece(who)
  }

  /** From what a field takes its time: its entry's, where it stands in a list. */
  purseFor(path: Path): Purse {
    const entry = entryOf(path)
    if (!entry) return this
    const known = this.purses.get(entry)
    if (known) return known
    const purse = { time: this.time * SHARE_OF_ENTRY, letters: this.letters * SHARE_OF_ENTRY }
    this.purses.set(entry, purse)
    return purse
  }

  /** An entry takes no more than its share. */
  spend(purse: Purse, time: number, letters = 0) {
    if (purse !== this) {
      this.time -= Math.max(Math.min(time, purse.time), 0)
      this.letters -= Math.max(Math.min(letters, purse.letters), 0)
    }
    purse.time -= time
    purse.letters -= letters
    if (purse.letters < 0) purse.time = -1
  }

  /** Hands out a list until others should have their turn. The rest follows in turns of its own. */
  *inPieces<Item>(items: readonly Item[]): Generator<Item | Promise<Item>> {
    let before: Promise<Item> | undefined
    for (const item of items) {
      if (before || performance.now() > this.pieceEnds) before = this.inTime(item, before)
      yield before ?? item
    }
  }

  /** The parts of a question wait like the items of a list: somebody may ask for a hundred things at once. */
  part<Answer>(answer: () => Answer): Answer | Promise<Answer> {
    if (!this.partBefore && performance.now() <= this.pieceEnds) return answer()
    const part = this.inTime(undefined, this.partBefore).then(answer)
    this.partBefore = part.then(
      () => undefined,
      () => undefined,
    )
    return part
  }

  private async inTime<Item>(item: Item, before: Promise<Item> | undefined): Promise<Item> {
    await before
    if (performance.now() > this.pieceEnds) {
      const { turns, who } = this
      // Listeners are told one after the other, or all would have to wait for the last one.
      await turns.take(who, turns === background)
      this.beginPiece(who)
    }
    return item
  }

  /** Whoever has one new account can have many. */
  private get who() {
    const user = users.get(this.userId)
    return isNewcomer(user) ? this.caller : user!._id
  }

  private beginPiece(who: string) {
    const { turns } = this
    const isBusy = turns.isBusy(who)
    const start = performance.now()
    this.pieceEnds = start + PIECE
    setImmediate(async () => {
      const spent = performance.now() - start
      if (isBusy) brakes.answersToBusy.count('all', spent)
      // What has come in during a long answer is heard before the next one begins.
      if (spent > LONG_ANSWER) await setTimeout(spent / 20)
      turns.giveBack(who)
    })
  }

  get viewer(): UserRecord | undefined {
    return this.session && !isOpen(this.session) ? undefined : users.get(this.userId)
  }

  /** The viewer where somebody has to be logged in. */
  get user(): UserRecord {
    const { viewer } = this
    demand(viewer, 'Please log in first.', 'LOGIN_NEEDED')
    return viewer
  }
}

// biome-ignore lint/suspicious/noExplicitAny: a nested record is whatever the resolver above it gave.
type Source<Type> = Type extends keyof Sources ? Sources[Type] : any

export type Resolver<Type, Arguments> = (source: Source<Type>, args: Arguments, context: Context, info: GraphQLResolveInfo) => unknown

export interface SubscriptionResolver<Type, Arguments> {
  subscribe: (source: Source<Type>, args: Arguments, context: Context) => AsyncIterable<unknown>
  resolve: (payload: never, args: Arguments, context: Context) => unknown
}

const stepwise = new WeakSet<object>()

/** A mutation that is no single transaction, since it waits on its way: it wraps its writes in `transaction` itself. */
export function inSteps<Mutation extends Resolver<'Mutation', never>>(resolver: Mutation): Mutation {
  stepwise.add(resolver)
  return resolver
}

export const isInSteps = (resolver: object) => stepwise.has(resolver)

/** What a domain answers, by type and field. A field without a resolver is read from the record, but for the types of `GUARDED`. */
export type Resolvers = {
  [Type in keyof FieldArguments]?: {
    [Field in keyof FieldArguments[Type]]?: Type extends 'Subscription'
      ? SubscriptionResolver<Type, FieldArguments[Type][Field]>
      : Resolver<Type, FieldArguments[Type][Field]>
  }
}

/** Not everybody who is handed one of these may read all of it: somebody has to decide about each field. */
export const GUARDED = [
  'User',
  'Profile',
  'Group',
  'GroupSettings',
  'TimeAndPlaceSettings',
  'MessageThread',
  'Product',
  'ProductInstance',
] as const

/** Answers for all fields of a type, without those that other domains give. */
export type Complete<Type extends keyof Resolvers, Elsewhere extends keyof FieldArguments[Type] = never> = Required<
  Omit<NonNullable<Resolvers[Type]>, Elsewhere>
>

/** Answers that give what stands in the record. */
export const asStored = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, defaultFieldResolver])) as Record<Name, typeof defaultFieldResolver>

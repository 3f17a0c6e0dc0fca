import { setTimeout } from 'node:timers/promises'
import { defaultFieldResolver, type GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { isNewcomer } from './brake'
import { Budget } from './budget'
import { callerNow } from './http/caller'
import { type UserRecord, users } from './records'
import { demand } from './refusal'
import { isOpen, type Session } from './session'
import type { Sources } from './sources'
import { askingAgain } from './store/database'
import { demandWriter } from './store/writer'
import { background, Turns } from './turns'
import { workNow } from './workClock'

/** Milliseconds for which a question may hold up everybody. What the screens ask in a large community takes a tenth of it. */
const LONGEST_ANSWER = 2000
const LONGEST_FOR_NEWCOMERS = 500
/** A page of a chapter in which ten small books lie has half of it. */
const MOST_LETTERS = 5_000_000

const LONG_ANSWER = 50
/** After so many milliseconds an answer lets others have their turn, where a list allows that. Most answers take less. */
const PIECE = 10

/** After so many milliseconds of work a reader leaves an answer to the writer, who lets others in between. */
const LONG_READING = 200

const asking = new Turns(1)

/** Who asks. The record is read at each use, since a socket stays open for days. */
export class Context {
  budget = new Budget(LONGEST_ANSWER, MOST_LETTERS)
  /** Whether the client has closed the connection. Then the rest of the result isn't computed. */
  isGone?: () => boolean
  private begun = 0
  private pieceEnds = Number.POSITIVE_INFINITY
  private partBefore?: Promise<undefined>

  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
    private readonly caller = callerNow(),
    private readonly turns = asking,
  ) {}

  /** To be awaited before each answer, since nobody else is answered meanwhile. */
  async takeTurn() {
    const { caller, turns, who } = this
    if (!caller) return
    await turns.take(who, false, this.userId)
    this.budget = new Budget(who === caller ? LONGEST_FOR_NEWCOMERS : LONGEST_ANSWER, MOST_LETTERS)
    this.begun = workNow()
    this.beginPiece(who)
  }

  /** Hands out a list until others should have their turn. The rest follows in turns of its own. */
  *inPieces<Item>(items: readonly Item[]): Generator<Item | Promise<Item>> {
    let before: Promise<Item> | undefined
    for (const item of items) {
      if (before || performance.now() > this.pieceEnds) before = this.inTime(item, before)
      yield before ?? item
    }
  }

  /** Answers a part of a question. Parts wait like the items of a list: somebody may ask for a hundred things at once. */
  part<Answer>(answer: () => Answer): Answer | Promise<Answer> {
    if (!this.partBefore && performance.now() <= this.pieceEnds) return answer()
    const part = this.inTime(undefined, this.partBefore).then(answer)
    const done = () => undefined
    this.partBefore = part.then(done, done)
    return part
  }

  private async inTime<Item>(item: Item, before: Promise<Item> | undefined): Promise<Item> {
    await before
    if (performance.now() > this.pieceEnds) {
      if (workNow() - this.begun > LONG_READING) demandWriter()
      const { turns, who } = this
      // Listeners are told one after the other, or all would have to wait for the last one.
      await turns.take(who, turns === background, this.userId)
      if (this.isGone?.()) this.budget = new Budget(-1, 0)
      this.beginPiece(who)
    }
    return item
  }

  /** For whom it counts what a question takes: himself, or all at his place. Whoever has one new account can have many. */
  get who() {
    const user = users.get(this.userId)
    return isNewcomer(user) ? this.caller : user!._id
  }

  private beginPiece(who: string) {
    const start = performance.now()
    this.pieceEnds = start + PIECE
    setImmediate(async () => {
      const spent = performance.now() - start
      // What has come in during a long answer is heard before the next one begins.
      if (spent > LONG_ANSWER) await setTimeout(spent / 20)
      this.turns.giveBack(who)
    })
  }

  get viewer(): UserRecord | undefined {
    return this.session && !isOpen(this.session) ? undefined : users.get(this.userId)
  }

  /** Who came as a visitor is one still. */
  demandStillHere() {
    demand(!this.userId || this.viewer, 'Please log in first.', 'LOGIN_NEEDED')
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

/**
 * A mutation that is no single transaction, since it waits on its way: it wraps its writes in `transaction` itself. Each of
 * them finds out first whether he who asked is still logged in. What else may have changed it has to ask there again.
 */
export function inSteps<Mutation extends Resolver<'Mutation', never>>(resolver: Mutation): Mutation {
  const run = (source: never, args: never, context: Context, info: GraphQLResolveInfo) =>
    askingAgain(
      () => context.demandStillHere(),
      () => resolver(source, args, context, info),
    )
  stepwise.add(run)
  return run as Mutation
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

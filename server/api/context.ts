import { setTimeout } from 'node:timers/promises'
import { defaultFieldResolver, type GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { isActiveSession, type Session } from '../account/session'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { QueryBudget } from '../limits/queryBudget'
import { isNewcomer } from '../limits/rateLimits'
import { backgroundQueue, FairQueue } from '../scheduling/FairQueue'
import { workTime } from '../scheduling/workClock'
import { checkBeforeWrites } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ensureWriter } from '../store/writer'
import type { ParentTypes } from './parentTypes'

/** Milliseconds for which a question may hold up everybody. What the screens ask in a large community takes a tenth of it. */
const MAX_QUERY_TIME = 2000
const MAX_QUERY_TIME_FOR_NEWCOMERS = 500
/** A page of a chapter in which ten small books lie has half of it. */
const MAX_RESULT_LENGTH = 5_000_000

const LONG_QUERY = 50
/** After so many milliseconds an answer lets others have their turn, where a list allows that. Most answers take less. */
const BATCH_TIME = 10

/** After so many milliseconds of work a reader leaves an answer to the writer, who lets others in between. */
const MAX_READER_TIME = 200

const queryQueue = new FairQueue(1)

/** Who asks. The record is read at each use, since a socket stays open for days. */
export class Context {
  budget = new QueryBudget(MAX_QUERY_TIME, MAX_RESULT_LENGTH)
  /** Whether the client has closed the connection. Then the rest of the result isn't computed. */
  isGone?: () => boolean
  private startedAt = 0
  private batchEndsAt = Number.POSITIVE_INFINITY
  private previousPart?: Promise<undefined>

  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
    private readonly caller = currentCaller(),
    private readonly turns = queryQueue,
  ) {}

  /** To be awaited before each answer, since nobody else is answered meanwhile. */
  async waitForTurn() {
    const { caller, turns, quotaKey } = this
    if (!caller) return
    await turns.acquire(quotaKey, false, this.userId)
    this.budget = new QueryBudget(quotaKey === caller ? MAX_QUERY_TIME_FOR_NEWCOMERS : MAX_QUERY_TIME, MAX_RESULT_LENGTH)
    this.startedAt = workTime()
    this.startBatch(quotaKey)
  }

  /** Hands out a list until others should have their turn. The rest follows in turns of its own. */
  *inBatches<Item>(items: readonly Item[]): Generator<Item | Promise<Item>> {
    let before: Promise<Item> | undefined
    for (const item of items) {
      if (before || performance.now() > this.batchEndsAt) before = this.waitIfOverdue(item, before)
      yield before ?? item
    }
  }

  /** Answers a part of a question. Parts wait like the items of a list: somebody may ask for a hundred things at once. */
  runPart<Answer>(answer: () => Answer): Answer | Promise<Answer> {
    if (!this.previousPart && performance.now() <= this.batchEndsAt) return answer()
    const part = this.waitIfOverdue(undefined, this.previousPart).then(answer)
    const done = () => undefined
    this.previousPart = part.then(done, done)
    return part
  }

  private async waitIfOverdue<Item>(item: Item, before: Promise<Item> | undefined): Promise<Item> {
    await before
    if (performance.now() > this.batchEndsAt) {
      if (workTime() - this.startedAt > MAX_READER_TIME) ensureWriter()
      const { turns, quotaKey } = this
      // Listeners are told one after the other, or all would have to wait for the last one.
      await turns.acquire(quotaKey, turns === backgroundQueue, this.userId)
      if (this.isGone?.()) this.budget = new QueryBudget(-1, 0)
      this.startBatch(quotaKey)
    }
    return item
  }

  /** For whom it counts what a question takes: himself, or all at his place. Whoever has one new account can have many. */
  get quotaKey() {
    const user = users.get(this.userId)
    return isNewcomer(user) ? this.caller : user!._id
  }

  private startBatch(who: string) {
    const start = performance.now()
    this.batchEndsAt = start + BATCH_TIME
    setImmediate(async () => {
      const spent = performance.now() - start
      // What has come in during a long answer is heard before the next one begins.
      if (spent > LONG_QUERY) await setTimeout(spent / 20)
      this.turns.release(who)
    })
  }

  get viewer(): UserRecord | undefined {
    return this.session && !isActiveSession(this.session) ? undefined : users.get(this.userId)
  }

  /** Who came as a visitor is one still. */
  ensureStillLoggedIn() {
    ensure(!this.userId || this.viewer, 'Please log in first.', 'LOGIN_NEEDED')
  }

  /** The viewer where somebody has to be logged in. */
  get user(): UserRecord {
    const { viewer } = this
    ensure(viewer, 'Please log in first.', 'LOGIN_NEEDED')
    return viewer
  }
}

// biome-ignore lint/suspicious/noExplicitAny: a nested record is whatever the resolver above it gave.
type Source<Type> = Type extends keyof ParentTypes ? ParentTypes[Type] : any

export type Resolver<Type, Arguments> = (source: Source<Type>, args: Arguments, context: Context, info: GraphQLResolveInfo) => unknown

export interface SubscriptionResolver<Type, Arguments> {
  subscribe: (source: Source<Type>, args: Arguments, context: Context) => AsyncIterable<unknown>
  resolve: (payload: never, args: Arguments, context: Context) => unknown
}

const nonTransactional = new WeakSet<object>()

/**
 * A mutation that is no single transaction, since it waits on its way: it wraps its writes in `transaction` itself. Each of
 * them finds out first whether he who asked is still logged in. What else may have changed it has to ask there again.
 */
export function withoutTransaction<Mutation extends Resolver<'Mutation', never>>(resolver: Mutation): Mutation {
  const run = (source: never, args: never, context: Context, info: GraphQLResolveInfo) =>
    checkBeforeWrites(
      () => context.ensureStillLoggedIn(),
      () => resolver(source, args, context, info),
    )
  nonTransactional.add(run)
  return run as Mutation
}

export const isWithoutTransaction = (resolver: object) => nonTransactional.has(resolver)

/** What a domain answers, by type and field. A field without a resolver is read from the record, but for the types of `GUARDED_TYPES`. */
export type Resolvers = {
  [Type in keyof FieldArguments]?: {
    [Field in keyof FieldArguments[Type]]?: Type extends 'Subscription'
      ? SubscriptionResolver<Type, FieldArguments[Type][Field]>
      : Resolver<Type, FieldArguments[Type][Field]>
  }
}

/** Not everybody who is handed one of these may read all of it: somebody has to decide about each field. */
export const GUARDED_TYPES = [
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
export type AllFields<Type extends keyof Resolvers, Elsewhere extends keyof FieldArguments[Type] = never> = Required<
  Omit<NonNullable<Resolvers[Type]>, Elsewhere>
>

/** Answers that give what stands in the record. */
export const fromRecord = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, defaultFieldResolver])) as Record<Name, typeof defaultFieldResolver>

import { setTimeout } from 'node:timers/promises'
import { defaultFieldResolver, type GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { isActiveSession, type Session } from '../account/session'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { QueryBudget } from '../limits/queryBudget'
import { isNewAccount } from '../limits/rateLimits'
import { FairQueue, type QueuedTask } from '../scheduling/FairQueue'
import { workTime } from '../scheduling/workClock'
import { checkBeforeWrites } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ensureWriter } from '../store/writer'
import type { ParentTypes } from './parentTypes'

/** In ms. The client's own queries take a tenth of it in a large community, and nearly all of it on a slow machine that has just started. */
const MAX_QUERY_TIME = 2000
/** In characters. A page of a chapter that contains ten small books takes half of it. */
const MAX_RESULT_LENGTH = 5_000_000

/** If a query blocks the event loop for longer than this, in ms, the server pauses for a moment afterwards. */
const LONG_QUERY = 50
/** After this time in ms, a list lets other queries run before it continues. Most queries take less. */
const BATCH_TIME = 10

/** After this much work in ms, a reader thread hands a query over to the writer, which can run other queries in between. */
const MAX_READER_TIME = 200

const queryQueue = new FairQueue(1)

/**
 * The user behind a request, and the request's share of the server's time. The user's record is read again at each use, because a socket
 * can stay open for days.
 */
export class Context {
  budget = new QueryBudget(MAX_QUERY_TIME, MAX_RESULT_LENGTH)
  /** Whether the client has closed the connection. If so, the rest of the result isn't computed. */
  hasDisconnected?: () => boolean
  /** Proves that the user has just entered their password, see `ensureIdentity`. */
  identityProof?: string
  private readonly waiting = new Set<QueuedTask>()
  private startedAt = 0
  private batchEndsAt = Number.POSITIVE_INFINITY
  private previousRootField?: Promise<undefined>

  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
    private readonly caller = currentCaller(),
    private readonly queue = queryQueue,
  ) {}

  /** Waits in the queue of all queries. Resolving blocks the event loop, so only one query is resolved at a time. */
  async waitForTurn() {
    const { caller, queue, quotaKey } = this
    if (!caller) return
    const task: QueuedTask = {}
    this.waiting.add(task)
    await queue.acquire(quotaKey, false, this.userId, task)
    this.waiting.delete(task)
    this.budget = new QueryBudget(MAX_QUERY_TIME, MAX_RESULT_LENGTH)
    this.startedAt = workTime()
    this.startBatch(quotaKey)
  }

  /** Cancels all calls of `waitForTurn` that are still waiting, and frees their memory. Their promises never settle. */
  abandon() {
    for (const task of this.waiting) task.resume = undefined
    this.waiting.clear()
  }

  /** Yields the items of a list in batches, between which other queries run. */
  *inBatches<Item>(items: readonly Item[]): Generator<Item | Promise<Item>> {
    let previous: Promise<Item> | undefined
    for (const item of items) {
      if (previous || performance.now() > this.batchEndsAt) previous = this.waitIfOverdue(item, previous)
      yield previous ?? item
    }
  }

  /** Root fields are batched like the items of a list, since one query can have hundreds of them. */
  resolveRootField<Result>(resolve: () => Result): Result | Promise<Result> {
    if (!this.previousRootField && performance.now() <= this.batchEndsAt) return resolve()
    const result = this.waitIfOverdue(undefined, this.previousRootField).then(resolve)
    const done = () => undefined
    this.previousRootField = result.then(done, done)
    return result
  }

  private async waitIfOverdue<Item>(item: Item, previous: Promise<Item> | undefined): Promise<Item> {
    await previous
    if (performance.now() > this.batchEndsAt) {
      if (workTime() - this.startedAt > MAX_READER_TIME) ensureWriter()
      const { queue, quotaKey } = this
      await queue.acquire(quotaKey, true, this.userId)
      // Without a budget, the remaining fields aren't resolved.
      if (this.hasDisconnected?.()) this.budget = new QueryBudget(-1, 0)
      this.startBatch(quotaKey)
    }
    return item
  }

  /** New accounts share the budget of their IP address, since anybody can create many accounts. */
  get quotaKey() {
    const user = users.get(this.userId)
    return isNewAccount(user) ? this.caller : user!._id
  }

  private startBatch(client: string) {
    const start = performance.now()
    this.batchEndsAt = start + BATCH_TIME
    setImmediate(async () => {
      const spent = performance.now() - start
      // After a long query, let the server receive the requests that came in meanwhile before the next query begins.
      if (spent > LONG_QUERY) await setTimeout(spent / 20)
      this.queue.release(client)
    })
  }

  get viewer(): UserRecord | undefined {
    return this.session && !isActiveSession(this.session) ? undefined : users.get(this.userId)
  }

  /** Throws if the user has logged out since the request began, but not for visitors. */
  ensureStillLoggedIn() {
    ensure(!this.userId || this.viewer, 'Please log in first.', 'LOGIN_NEEDED')
  }

  /** The viewer. Throws if nobody is logged in. */
  get user(): UserRecord {
    const { viewer } = this
    ensure(viewer, 'Please log in first.', 'LOGIN_NEEDED')
    return viewer
  }
}

// biome-ignore lint/suspicious/noExplicitAny: the source is whatever the parent's resolver returned.
type Source<Type> = Type extends keyof ParentTypes ? ParentTypes[Type] : any

export type Resolver<Type, Arguments> = (source: Source<Type>, args: Arguments, context: Context, info: GraphQLResolveInfo) => unknown

export interface SubscriptionResolver<Type, Arguments> {
  subscribe: (source: Source<Type>, args: Arguments, context: Context) => AsyncIterable<unknown>
  resolve: (payload: never, args: Arguments, context: Context) => unknown
}

const nonTransactional = new WeakSet<object>()

/**
 * Marks a mutation that awaits something, and so can't be a single transaction. The resolver wraps its writes in `transaction`, which first
 * checks that the user is still logged in. Anything else that may have changed meanwhile has to be checked again by the resolver.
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

/** A domain's resolvers, by type and field. Fields without a resolver are read from the record, except in `GUARDED_TYPES`. */
export type Resolvers = {
  [Type in keyof FieldArguments]?: {
    [Field in keyof FieldArguments[Type]]?: Type extends 'Subscription'
      ? SubscriptionResolver<Type, FieldArguments[Type][Field]>
      : Resolver<Type, FieldArguments[Type][Field]>
  }
}

/** Types with private fields. Each of their fields needs a resolver, so that its visibility is an explicit decision. */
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

/** Resolvers for all fields of a type, except the fields that other domains resolve. */
export type AllFields<Type extends keyof Resolvers, Elsewhere extends keyof FieldArguments[Type] = never> = Required<
  Omit<NonNullable<Resolvers[Type]>, Elsewhere>
>

/** Resolvers that return the value in the record. */
export const fromRecord = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, defaultFieldResolver])) as Record<Name, typeof defaultFieldResolver>

import { defaultFieldResolver, type GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { Sources, UserRecord } from './records'
import { users } from './records'
import { demand } from './refusal'
import { isOpen, type Session } from './session'

/** Milliseconds for which a question may hold up everybody. What the screens ask in a large community takes a tenth of it. */
const LONGEST_ANSWER = 2000

/** Who asks. The record is read at each use, since a socket stays open for days. */
export class Context {
  /** What is left of the time; see `measured`. */
  time = LONGEST_ANSWER
  private filled = performance.now()

  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
  ) {}

  /** A socket is told things for days: a fifth of the time that passes is its own. */
  refillTime() {
    const now = performance.now()
    this.time = Math.min(this.time + (now - this.filled) / 5, LONGEST_ANSWER)
    this.filled = now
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
export const GUARDED = ['User', 'Profile', 'Group', 'GroupSettings', 'TimeAndPlaceSettings'] as const

/** Answers for all fields of a type, without those that other domains give. */
export type Complete<Type extends keyof Resolvers, Elsewhere extends keyof FieldArguments[Type] = never> = Required<
  Omit<NonNullable<Resolvers[Type]>, Elsewhere>
>

/** Answers that give what stands in the record. */
export const asStored = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, defaultFieldResolver])) as Record<Name, typeof defaultFieldResolver>

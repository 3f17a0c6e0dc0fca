import type { GraphQLResolveInfo } from 'graphql'
import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { Sources, UserRecord } from './records'
import { users } from './records'
import { demand } from './refusal'
import { isOpen, type Session } from './session'

/** Who asks. The record is read at each use, since a socket stays open for days. */
export class Context {
  constructor(
    private readonly userId: string | undefined,
    readonly session?: Session,
  ) {}

  get viewer(): UserRecord | undefined {
    return this.session && !isOpen(this.session) ? undefined : users.get(this.userId)
  }

  /** The viewer where somebody has to be logged in. */
  get user(): UserRecord {
    const { viewer } = this
    demand(viewer, 'Please log in first.')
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

/** What a domain answers, by type and field. A field without a resolver is read from the record. */
export type Resolvers = {
  [Type in keyof FieldArguments]?: {
    [Field in keyof FieldArguments[Type]]?: Type extends 'Subscription'
      ? SubscriptionResolver<Type, FieldArguments[Type][Field]>
      : Resolver<Type, FieldArguments[Type][Field]>
  }
}

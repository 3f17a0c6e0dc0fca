import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { Stored } from '../store/collection'
import { Context } from './context'
import { resolvers } from './resolvers'

type Mutations = FieldArguments['Mutation']
type Mutation = (source: undefined, args: object, context: Context) => Stored

const mutations: Record<string, Mutation> = Object.assign({}, ...resolvers.map(({ Mutation }) => Mutation))

/** Runs a mutation as the user with this `_id`, and returns the resulting record. */
export const runMutation = <Kind extends keyof Mutations>(userId: string, kind: Kind, args: Mutations[Kind]): Stored =>
  mutations[kind]!(undefined, args, new Context(userId))

import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { CardEngagementType } from 'qv-core/graphql/generated/schemaTypes'
import { Context } from '../context'
import { users } from '../records'
import { resolvers } from '../resolvers'
import type { Stored } from '../store/collection'
import type { Name } from './people'

type Mutations = FieldArguments['Mutation']
type Mutation = (source: undefined, args: object, context: Context) => Stored

const mutations: Record<string, Mutation> = Object.assign({}, ...resolvers.map(({ Mutation }) => Mutation))

export const idOf = (name: Name) => users.first({ username: name })!._id

/** What a person does on his screens; the answer is the record that he sees then. */
export const acts = <Kind extends keyof Mutations>(user: string, kind: Kind, args: Mutations[Kind]): Stored =>
  mutations[kind]!(undefined, args, new Context(user))

export const does = <Kind extends keyof Mutations>(name: Name, kind: Kind, args: Mutations[Kind]) => acts(idOf(name), kind, args)

/** Something that happened, so many hours ago. */
export interface Deed {
  ago: number
  happens: () => void
}

export const DAY = 24

/** What people may do with a post. */
export const ENGAGEMENT: CardEngagementType[] = ['heart', 'comment', 'share']

const HOUR = 60 * 60 * 1000

/** Lets everything happen in its order, and each thing at its time: meanwhile the clock shows that of the story. */
export function tell(deeds: Deed[]) {
  const { now } = Date
  const today = now()
  try {
    for (const { ago, happens } of deeds.toSorted((one, other) => other.ago - one.ago)) {
      Date.now = () => today - ago * HOUR
      happens()
    }
  } finally {
    Date.now = now
  }
}

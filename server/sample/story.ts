import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { acts } from '../acts'
import { users } from '../records'
import type { Name } from './people'

export const idOf = (name: Name) => users.first({ username: name })!._id

/** What a person does on his screens. */
export const does = <Kind extends keyof FieldArguments['Mutation']>(name: Name, kind: Kind, args: FieldArguments['Mutation'][Kind]) =>
  acts(idOf(name), kind, args)

/** Something that happened, so many hours ago. */
export interface Deed {
  ago: number
  happens: () => void
}

export const DAY = 24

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

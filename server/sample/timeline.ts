import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { runMutation } from '../api/runMutation'
import { users } from '../store/records'
import type { Name } from './people'

export const idOf = (name: Name) => users.first({ username: name })!._id

export const runAs = <Kind extends keyof FieldArguments['Mutation']>(name: Name, kind: Kind, args: FieldArguments['Mutation'][Kind]) =>
  runMutation(idOf(name), kind, args)

/** Something that happened `ago` hours before now. */
export interface TimedAction {
  ago: number
  run: () => void
}

export const DAY = 24

const HOUR = 60 * 60 * 1000

/** Runs all actions in chronological order, each with the clock set to its time. */
export function runTimeline(actions: TimedAction[]) {
  const { now } = Date
  const today = now()
  try {
    for (const { ago, run } of actions.toSorted((one, other) => other.ago - one.ago)) {
      Date.now = () => today - ago * HOUR
      run()
    }
  } finally {
    Date.now = now
  }
}

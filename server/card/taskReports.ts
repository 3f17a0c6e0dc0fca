import type { TaskSupplementInput, TaskVerifierInput } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

/** A report that a pledge was fulfilled. */
export interface ReportRecord extends Stored {
  activityId: string
  pledgeKeyId: string
  user: string
  group: string | null
  date: string
  supplement: TaskSupplementInput | null
  verifier: TaskVerifierInput | null
  claimedAccount: string | null
  /** The account was created by this report, so its reporter may see whose it is. */
  hasOpenedAccount?: boolean
}

export const taskReports = new Collection<ReportRecord>(
  'taskReports',
  { activityId: 'activityId', pledgeKeyId: 'pledgeKeyId', user: 'user', date: 'date' },
  [['activityId', 'date'], ['user'], ['activityId', 'user'], ['activityId', 'pledgeKeyId', 'user', 'date']],
)

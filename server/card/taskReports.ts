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
  /** Whether this report created the account. If so, the reporter may see whose account it is. */
  hasOpenedAccount?: boolean
}

export const taskReports = new Collection<ReportRecord>(
  'taskReports',
  { activityId: 'activityId', pledgeKeyId: 'pledgeKeyId', user: 'user', date: 'date', claimedAccount: 'claimedAccount' },
  [['activityId', 'date'], ['user'], ['activityId', 'user'], ['activityId', 'pledgeKeyId', 'user', 'date']],
)

import { useRunPledgeEngagementJobQuery } from 'qv-core/graphql/analytics/generated/queries'
import type { EngagementInput } from 'qv-core/graphql/generated/schemaTypes'

// The same person counts something else in every job, under the same id: in the cache the counts would get mixed up.
const fetchPolicy = 'no-cache'

/** Counts what a tile shows, and the same for the time before. */
export function useEngagementJobs([current, comparison]: [current: EngagementInput, comparison?: EngagementInput]) {
  const { data, error, refetch } = useRunPledgeEngagementJobQuery({ variables: { input: current }, fetchPolicy })
  const before = useRunPledgeEngagementJobQuery({ variables: { input: comparison ?? current }, fetchPolicy, skip: !comparison })
  return { job: data?.runEngagementJob, before: comparison && before.data?.runEngagementJob, error, refetch }
}

import { useRunPledgeEngagementJobQuery } from 'qv-core/graphql/analytics/generated/queries'
import type { EngagementInput } from 'qv-core/graphql/generated/schemaTypes'

// Rows of different jobs share the same ids but have different counts, which a normalized cache would mix up.
const fetchPolicy = 'no-cache'

/** Runs a tile's query, and the same for the previous period. */
export function useEngagementJobs([current, comparison]: [current: EngagementInput, comparison?: EngagementInput]) {
  const { data, error, refetch } = useRunPledgeEngagementJobQuery({ variables: { input: current }, fetchPolicy })
  const before = useRunPledgeEngagementJobQuery({ variables: { input: comparison ?? current }, fetchPolicy, skip: !comparison })
  return { job: data?.runEngagementJob, before: comparison && before.data?.runEngagementJob, error, refetch }
}

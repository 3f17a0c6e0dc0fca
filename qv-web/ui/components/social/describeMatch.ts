import { compact } from 'qv-core/utilities/objects'

/** How well a person or group matches the viewer, and on which questions. */
export interface MatchData {
  precision?: number | null
  featureScores?: readonly { score?: number | null; field?: { customText?: string | null; prompt?: string | null } | null }[] | null
}

const MAX_REASONS = 2

/** The lowest score is the best match. */
export function describeMatch({ precision, featureScores }: MatchData) {
  const matching = (featureScores ?? []).filter(({ score }) => (score ?? 0) > 0).sort((one, other) => one.score! - other.score!)
  return {
    percentage: Math.round((precision ?? 0) * 100),
    reasons: compact(matching.map(({ field }) => field?.customText || field?.prompt)).slice(0, MAX_REASONS),
  }
}

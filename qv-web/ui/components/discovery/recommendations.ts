import type { GetRecommendationsForUserQuery } from 'qv-core/graphql/user/generated/queries'

type Page = NonNullable<NonNullable<GetRecommendationsForUserQuery['recommendationsForUser']>['recommendations']>
export type Recommendation = NonNullable<Page['recommendations']>[number]

function subjectOf(recommendation: Recommendation) {
  switch (recommendation.__typename) {
    case 'UserRecommendation':
      return recommendation.user
    case 'GroupRecommendation':
      return recommendation.group
    case 'CardRecommendation':
      return recommendation.card
  }
}

/** All recommendations that match the person, who is never recommended to themselves. */
export const getMatches = (recommendations: readonly Recommendation[], personId: string | undefined) =>
  recommendations.flatMap((matchData) => {
    const source = subjectOf(matchData)
    return source && matchData.precision && source._id !== personId ? [{ source, matchData }] : []
  })

export type Match = ReturnType<typeof getMatches>[number]

export function getMatchColor(precision: number) {
  if (precision >= 0.75) return '#00BA88'
  return precision >= 0.5 ? '#0094F6' : '#F4B740'
}

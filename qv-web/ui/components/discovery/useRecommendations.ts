import { useCurrentUser } from 'qv-core/client/currentUser'
import { GetRecommendationsForUser } from 'qv-core/graphql/user/generated/queries'
import { usePagedList } from '../generic/PagedList'
import type { Recommended } from './communityViews'
import { getMatches } from './recommendations'

/** The server's recommendations for the user, the best first. */
export function useRecommendations(options: Recommended | undefined) {
  const { currentUser } = useCurrentUser()
  const input = options?.variables.input
  const list = usePagedList({
    query: GetRecommendationsForUser,
    variables: { input: input ?? {} },
    skip: !input,
    getPage({ recommendationsForUser }) {
      const page = recommendationsForUser?.recommendations
      return (
        page && { results: getMatches(page.recommendations ?? [], currentUser?._id), cursor: page.cursor, hasMore: Boolean(page.cursor) }
      )
    },
    getNextQuery: ({ cursor }) => ({ variables: { input: { ...input, cursor } } }),
  })
  return { ...list, label: options?.stickyLabel }
}

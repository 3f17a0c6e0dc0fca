import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'

/** People who match a text. Without a text, nothing is fetched. */
export function useSearchNetwork(searchQuery: string) {
  const { data, loading, error } = useSearchNetworkQuery({
    variables: { searchQuery },
    skip: !searchQuery,
  })
  return { foundUsers: data?.listUsers, searchNetworkLoading: loading, searchNetworkError: error }
}

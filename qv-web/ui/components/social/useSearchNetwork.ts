import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'

/** The people whom a text finds; nobody is looked for without one. */
export function useSearchNetwork(searchQuery: string) {
  const { data, loading, error } = useSearchNetworkQuery({
    variables: { searchQuery },
    skip: !searchQuery,
  })
  return { foundUsers: data?.listUsers, searchNetworkLoading: loading, searchNetworkError: error }
}

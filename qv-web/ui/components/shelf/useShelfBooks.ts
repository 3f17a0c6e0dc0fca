import { useBooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import { useBookAddedSubscription } from 'qv-core/graphql/card/generated/subscriptions'

/** A shelf with its books and their chapters. New books appear by themselves. */
export function useShelfBooks(url: string) {
  const { data, error, loading, refetch } = useBooksFromShelfQuery({
    variables: { url },
  })
  useBookAddedSubscription({ variables: { url }, onData: () => refetch() })
  return { shelf: data?.shelf, books: data?.booksFromShelf, error, loading, refetch }
}

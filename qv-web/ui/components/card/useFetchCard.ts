import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'

/** One card with all that its view needs: from the cache at once, then from the server. */
export const useFetchCard = (url: string | null | undefined) =>
  useSingleCardByURLQuery({
    variables: { url: url ?? '' },
    skip: !url,
  })

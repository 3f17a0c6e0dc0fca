import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'

/** Loads a card with everything that its view needs. */
export const useFetchCard = (url: string | null | undefined) =>
  useSingleCardByURLQuery({
    variables: { url: url ?? '' },
    skip: !url,
  })

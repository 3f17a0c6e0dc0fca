import type { ApolloClient } from '@apollo/client'
import { useEffect, useState } from 'react'
import { createGraphQLClient } from './graphqlClient'

/** Starts on import, so that the cache loads during the first render. */
const opening = createGraphQLClient()

/** The page's GraphQL client; undefined until the cache has loaded. */
export function useGraphQLClient() {
  const [client, setClient] = useState<ApolloClient>()
  useEffect(() => {
    opening.then(setClient)
  }, [])
  return { client }
}

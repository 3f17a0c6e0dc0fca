import type { ApolloClient } from '@apollo/client'
import { useEffect, useState } from 'react'
import { createGraphQLClient } from './graphqlClient'

/** It reads its cache while the first picture is drawn. */
const opening = createGraphQLClient()

/** The page's data client; absent until its cache is there. */
export function useGraphQLClient() {
  const [client, setClient] = useState<ApolloClient>()
  useEffect(() => {
    opening.then(setClient)
  }, [])
  return { client }
}

import type { ApolloClient } from '@apollo/client'
import { once } from 'qv-core/utilities/once'
import { useEffect, useState } from 'react'
import { createGraphQLClient } from './graphqlClient'

const openClient = once(createGraphQLClient)

/** The page's data client; absent until its cache is there. */
export function useGraphQLClient() {
  const [client, setClient] = useState<ApolloClient>()
  useEffect(() => {
    openClient().then(setClient)
  }, [])
  return { client }
}

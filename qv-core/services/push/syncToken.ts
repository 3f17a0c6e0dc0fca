import type { ApolloClient } from '@apollo/client'
import { SyncPushToken } from 'qv-core/graphql/pushToken/generated/mutations'

/** From now on the device gets the messages of whoever is logged in. */
export const syncToken = (client: ApolloClient, token: string) => client.mutate({ mutation: SyncPushToken, variables: { token } })

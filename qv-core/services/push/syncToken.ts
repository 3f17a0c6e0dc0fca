import type { ApolloClient } from '@apollo/client'
import { SyncPushToken } from 'qv-core/graphql/pushToken/generated/mutations'

/** Assigns the device to the current user, who will receive notifications there. */
export const syncToken = (client: ApolloClient, token: string) => client.mutate({ mutation: SyncPushToken, variables: { token } })

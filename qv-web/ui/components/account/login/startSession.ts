import type { ApolloClient, InMemoryCache } from '@apollo/client'
import i18next from 'i18next'
import { setSessionToken } from 'qv-core/client/sessionToken'
import { ReactivateAccount } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'

const log = logger('login')

async function syncPush(client: ApolloClient) {
  try {
    const { pushUtilities } = await import('qv-core/services/push/pushUtilities')
    await pushUtilities.syncPushTokens(client)
  } catch (error) {
    log.error(error)
  }
}

/** Reactivates an account that its owner had deactivated. Returns whether it did. */
async function reactivate(client: ApolloClient) {
  try {
    const { data } = await client.mutate({ mutation: ReactivateAccount, fetchPolicy: 'no-cache' })
    if (!data?.reactivateAccount) return false
    log.info('Reactivated account for user')
    window.alert(i18next.t('common:imports.qvWeb.ui.pages.login.loginForm.reactivated', 'Welcome back! Your account is active again.'))
    return true
  } catch (error) {
    log.error(error)
    return false
  }
}

/** Switches the client to the user of this token and refetches everything on screen. */
export async function startSession(client: ApolloClient, token: string) {
  // Ignore errors, as the page that started the login may be unmounted before the queries finish.
  const refetchQueries = () => client.refetchObservableQueries().catch(() => undefined)
  // Clearing the store aborts running queries, so it has to happen before any query runs as the new user.
  await client.clearStore().catch((error) => log.error(error))
  const cacheWrites = await import('qv-core/client/deferCacheWrites').catch(() => undefined)
  cacheWrites?.deferCacheWrites(client.cache as InMemoryCache, true)
  setSessionToken(token)
  const refetched = refetchQueries()
  // Not awaited, as it may ask the user for permission.
  syncPush(client)
  if (await reactivate(client)) await refetchQueries()
  await refetched
}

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

/** Somebody who had closed his account opens it by coming back; tells whether he has. */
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

/** Goes on as the person to whom the token belongs: what is on screen is asked for again in his name. */
export async function startSession(client: ApolloClient, token: string) {
  // The page that asks may be gone before the answer.
  const askAgain = () => client.refetchObservableQueries().catch(() => undefined)
  // First, or it would throw away what is asked for in the new name already.
  await client.clearStore().catch((error) => log.error(error))
  const early = await import('qv-core/client/deferCacheWrites').catch(() => undefined)
  early?.deferCacheWrites(client.cache as InMemoryCache, true)
  setSessionToken(token)
  const answers = askAgain()
  // It waits for the person's permission.
  syncPush(client)
  if (await reactivate(client)) await askAgain()
  await answers
}

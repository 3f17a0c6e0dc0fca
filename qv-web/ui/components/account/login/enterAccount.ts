import type { ApolloClient } from '@apollo/client'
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

/** Somebody who had closed his account opens it by coming back. */
async function reactivate(client: ApolloClient) {
  try {
    const { data } = await client.mutate({ mutation: ReactivateAccount })
    if (!data?.reactivateAccount) return
    log.info('Reactivated account for user')
    window.alert(i18next.t('common:imports.qvWeb.ui.pages.login.loginForm.reactivated', 'Welcome back! Your account is active again.'))
  } catch (error) {
    log.error(error)
  }
}

/** Goes on as the person to whom the token belongs: what is on screen is asked for again in his name. */
export async function enterAccount(client: ApolloClient, token: string) {
  // First, or it would throw away what is asked for in the new name already.
  await client.clearStore().catch((error) => log.error(error))
  setSessionToken(token)
  // It waits for the person's permission.
  syncPush(client)
  await reactivate(client)
  // The page that asks may be gone before the answer.
  await client.refetchObservableQueries().catch(() => undefined)
}

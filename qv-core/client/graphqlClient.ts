import { ApolloClient, ApolloLink, CombinedGraphQLErrors, HttpLink, type RefetchQueriesInclude } from '@apollo/client'
import { ErrorLink } from '@apollo/client/link/error'
import { PersistedQueryLink } from '@apollo/client/link/persisted-queries'
import type { DocumentNode } from 'graphql'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { getReturnPath, withQuery } from 'qv-core/config/urls'
import { ownFilesLink } from 'qv-core/services/files/ownFiles'
import { logger } from 'qv-core/services/logger'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { isLeavingPage, leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { from, NEVER, switchMap, throwError } from 'rxjs'
import { editLink } from './editLink'
import { identityLink } from './identityLink'
import { openCache } from './persistedCache'
import { fetchPrefetched, fetchWithoutPrefetch } from './prefetch'
import { createRetryLink } from './retryLink'
import { serverUrl } from './serverUrl'
import { getSessionToken, getSessionUserId, onLoginChangeElsewhere, removeSessionToken, waitForRenewal } from './sessionToken'
import { createStaleResultLink } from './staleResultLink'
import { subscriptionLink } from './subscriptionLink'

const log = logger('graphqlClient')

function bearer() {
  const token = getSessionToken()
  return token ? `Bearer ${token}` : ''
}

/** Pages that emailed links open, such as the one for a new password. They need no login, so a user whose session has ended stays there. */
const EMAILED_PAGE = /^\/(reset|claim-account|claim-ticket|sfl\/reset-password)\//

/**
 * Called when the server rejects a token: clears all data of the session except drafts, and opens the login, which leads back to this page.
 * Resolves to true if there is a newer session already.
 */
async function endLogin(client: ApolloClient, authorization: string): Promise<boolean> {
  await waitForRenewal()
  // Another failed query has already ended this session, or the user has logged in again since.
  if (authorization !== bearer()) return getSessionToken() !== null
  const returnTo = getReturnPath(location)
  const ended = getSessionUserId() ?? 'login'
  removeSessionToken()
  await client.clearStore()
  if (EMAILED_PAGE.test(location.pathname)) leavePage(() => location.reload())
  else leavePage(() => location.assign(withQuery(getBrandedConfig().logout_redirect ?? '/login', { ended, returnTo })))
  return false
}

const errorLink = (onUnauthorized: (authorization: string) => Promise<boolean>) =>
  new ErrorLink(({ error, operation, forward }) => {
    const { response, headers, renewsLogin } = operation.getContext()
    // A rejected request had no effect, so it can be repeated.
    if (response?.status === 401 && !renewsLogin)
      return from(onUnauthorized(headers?.Authorization)).pipe(
        switchMap((hasSession) => (hasSession ? forward(operation) : throwError(() => error))),
      )
    if (CombinedGraphQLErrors.is(error)) {
      for (const { message, path, locations } of error.errors)
        log.error(`[GraphQL error]: Message: ${message}, Path: ${path ?? ''}`, locations)
    } else log.error(`[Network error]: ${JSON.stringify(error, null, 4)}`, error.message)
  })

/**
 * A page belongs to the first user who is logged in on it, and is reloaded when another one logs in. Requests of the first user may still
 * be waiting then. They are never sent with the token of the second.
 */
function createAuthLink() {
  let owner: string | undefined
  const reload = () => leavePage(() => location.reload())
  // The back-forward cache may restore a page after its user has logged out.
  addEventListener('pageshow', ({ persisted }) => persisted && owner && owner !== getSessionUserId() && reload())
  return new ApolloLink((operation, forward) => {
    const userId = getSessionUserId()
    owner ??= userId
    if (userId && userId !== owner) {
      // A reload would cancel the navigation to the next user's first page.
      if (!isLeavingPage()) reload()
      return NEVER
    }
    operation.setContext({ headers: { Authorization: bearer() } })
    return forward(operation)
  })
}

class Client extends ApolloClient {
  constructor(options: ApolloClient.Options) {
    super(options)
    const mutate = this.mutate
    // The mutation itself succeeded, so a failed refetch must not make it fail.
    this.mutate = (async ({ refetchQueries, awaitRefetchQueries, ...mutation }: ApolloClient.MutateOptions) => {
      const result = await mutate(mutation)
      const include = refetchQueries as RefetchQueriesInclude | undefined
      const refresh = include && this.refetchQueries({ include }).catch(() => undefined)
      if (awaitRefetchQueries) await refresh
      return result
    }) as ApolloClient['mutate']
  }

  /**
   * Resetting the store aborts running queries. Those on screen are refetched, so the abort isn't an error to show; if the refetch fails,
   * the screen reports it.
   */
  private resetRunningQueries() {
    for (const query of this.getObservableQueries().values()) query.reset()
  }

  override clearStore() {
    this.resetRunningQueries()
    return super.clearStore()
  }

  override resetStore() {
    this.resetRunningQueries()
    return super.resetStore().catch(() => null)
  }
}

/** Creates the page's only client, with the cache restored from the last visit. */
export async function createGraphQLClient(): Promise<ApolloClient> {
  const { root_url, version, disablePersistedCache } = getBrandedConfig()
  const cache = await openCache(!disablePersistedCache)

  const httpLink = (fetch: typeof globalThis.fetch) => new HttpLink({ uri: serverUrl('graphql'), credentials: 'same-origin', fetch })
  const http = ApolloLink.from([
    new PersistedQueryLink({ generateHash: async (document: DocumentNode & { hash?: string }) => document.hash ?? '' }),
    ApolloLink.split(({ operationType }) => operationType === 'query', httpLink(fetchPrefetched), httpLink(fetchWithoutPrefetch)),
  ])
  const client: ApolloClient = new Client({
    cache,
    link: ApolloLink.from([
      errorLink((authorization) => endLogin(client, authorization)),
      createAuthLink(),
      editLink,
      identityLink,
      createRetryLink(),
      createStaleResultLink(),
      ownFilesLink,
      ApolloLink.split(({ operationType }) => operationType === 'subscription', subscriptionLink, http),
    ]),
    clientAwareness: { name: `${isNativePlatform() ? 'mobile' : 'web'}: ${root_url}`, version: version || '3.0.0' },
    defaultOptions: {
      // Show cached data at once and refetch it. After that, cache updates are enough.
      watchQuery: {
        fetchPolicy: 'cache-and-network',
        nextFetchPolicy(currentPolicy, { reason, initialFetchPolicy }) {
          if (reason === 'variables-changed') return initialFetchPolicy
          return currentPolicy === 'cache-and-network' ? 'cache-first' : currentPolicy
        },
      },
    },
    devtools: { enabled: import.meta.env.DEV },
  })

  const purge = () => cache.purge().catch((error) => log.error('The saved cache could not be removed', error))
  client.onResetStore(purge)
  client.onClearStore(purge)
  // A login in another window applies here too, so the queries on screen are refetched.
  onLoginChangeElsewhere((isSamePerson) => void (isSamePerson || client.resetStore()))
  return client
}

import { ApolloClient, ApolloLink, CombinedGraphQLErrors, HttpLink, type RefetchQueriesInclude } from '@apollo/client'
import { ErrorLink } from '@apollo/client/link/error'
import { PersistedQueryLink } from '@apollo/client/link/persisted-queries'
import type { DocumentNode } from 'graphql'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { getReturnPath, withQuery } from 'qv-core/config/urls'
import { ownFilesLink } from 'qv-core/services/files/ownFiles'
import { logger } from 'qv-core/services/logger'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { from, NEVER, switchMap, throwError } from 'rxjs'
import { editLink } from './editLink'
import { openCache } from './persistedCache'
import { fetchPrefetched, fetchWithoutPrefetch } from './prefetch'
import { createRetryLink } from './retryLink'
import { serverUrl } from './serverAddress'
import { getSessionOwner, getSessionToken, onLoginChangeElsewhere, removeSessionToken, waitForRenewal } from './sessionToken'
import { createStaleResultLink } from './staleResultLink'
import { subscriptionLink } from './subscriptionLink'

const log = logger('graphqlClient')

function bearer() {
  const token = getSessionToken()
  return token ? `Bearer ${token}` : ''
}

/**
 * The server no longer knows a login: nothing of it stays in the browser but what was being written, to which the person comes
 * back. Tells whether he is here with another one already.
 */
async function endLogin(client: ApolloClient, authorization: string): Promise<boolean> {
  await waitForRenewal()
  // Of all the questions that were running the first has ended it, or somebody has come in again since they were asked.
  if (authorization !== bearer()) return getSessionToken() !== null
  const returnTo = getReturnPath(location)
  const ended = getSessionOwner() ?? 'login'
  removeSessionToken()
  await client.clearStore()
  leavePage(() => location.assign(withQuery(getBrandedConfig().logout_redirect ?? '/login', { ended, returnTo })))
  return false
}

const errorLink = (onUnauthorized: (authorization: string) => Promise<boolean>) =>
  new ErrorLink(({ error, operation, forward }) => {
    const { response, headers, renewsLogin } = operation.getContext()
    // What was refused has done nothing yet.
    if (response?.status === 401 && !renewsLogin)
      return from(onUnauthorized(headers?.Authorization)).pipe(switchMap((isIn) => (isIn ? forward(operation) : throwError(() => error))))
    if (CombinedGraphQLErrors.is(error)) {
      for (const { message, path, locations } of error.errors)
        log.error(`[GraphQL error]: Message: ${message}, Path: ${path ?? ''}`, locations)
    } else log.error(`[Network error]: ${JSON.stringify(error, null, 4)}`, error.message)
  })

/**
 * A page is one person's, from his first question on. What he has begun there may still be waiting for something when he has
 * left: it never goes on in the name of who comes after him, for whom the page is loaded anew.
 */
function createAuthLink() {
  let owner: string | undefined
  const reload = () => leavePage(() => location.reload())
  // "Back" may show a page as it was left, though somebody has logged out since.
  addEventListener('pageshow', ({ persisted }) => persisted && owner && owner !== getSessionOwner() && reload())
  return new ApolloLink((operation, forward) => {
    const person = getSessionOwner()
    owner ??= person
    if (person && person !== owner) {
      reload()
      return NEVER
    }
    operation.setContext({ headers: { Authorization: bearer() } })
    return forward(operation)
  })
}

class Client extends ApolloClient {
  constructor(options: ApolloClient.Options) {
    super(options)
    const change = this.mutate
    // What was done is done, also where it can't be shown yet: a refresh that fails is no failure of the change.
    this.mutate = (async ({ refetchQueries, awaitRefetchQueries, ...wanted }: ApolloClient.MutateOptions) => {
      const answer = await change(wanted)
      const include = refetchQueries as RefetchQueriesInclude | undefined
      const refresh = include && this.refetchQueries({ include }).catch(() => undefined)
      if (awaitRefetchQueries) await refresh
      return answer
    }) as ApolloClient['mutate']
  }

  /**
   * A reset cuts off the questions that are running. Those on screen are asked again, so that is no failure to show; and
   * what fails then, each screen says itself.
   */
  private dropRunningQuestions() {
    for (const query of this.getObservableQueries().values()) query.reset()
  }

  override clearStore() {
    this.dropRunningQuestions()
    return super.clearStore()
  }

  override resetStore() {
    this.dropRunningQuestions()
    return super.resetStore().catch(() => null)
  }
}

/** The one data client of the page, with what the last visit left in its cache. */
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
      createRetryLink(),
      createStaleResultLink(),
      ownFilesLink,
      ApolloLink.split(({ operationType }) => operationType === 'subscription', subscriptionLink, http),
    ]),
    clientAwareness: { name: `${isNativePlatform() ? 'mobile' : 'web'}: ${root_url}`, version: version || '3.0.0' },
    defaultOptions: {
      // What is known is shown at once and asked for again; from then on the cache knows best.
      watchQuery: {
        fetchPolicy: 'cache-and-network',
        nextFetchPolicy(present, { reason, initialFetchPolicy }) {
          if (reason === 'variables-changed') return initialFetchPolicy
          return present === 'cache-and-network' ? 'cache-first' : present
        },
      },
    },
    devtools: { enabled: import.meta.env.DEV },
  })

  const purge = () => cache.purge().catch((error) => log.error('The saved cache could not be removed', error))
  client.onResetStore(purge)
  client.onClearStore(purge)
  // Another window's login is this one's too: what is on screen is asked for again in its name.
  onLoginChangeElsewhere((isSamePerson) => void (isSamePerson || client.resetStore()))
  return client
}

import { type ApolloClient, ApolloLink, CombinedGraphQLErrors, type ObservableQuery } from '@apollo/client'
import { ErrorLink } from '@apollo/client/link/error'
import { equal } from '@wry/equality'
import { Kind, type OperationDefinitionNode, type SelectionSetNode } from 'graphql'
import { isMarked } from 'qv-core/graphql/document'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { keepScrollPosition } from 'qv-core/utilities/keepScrollPosition'
import { takeWhile } from 'rxjs'
import { waitBeforeRetry } from './waitBeforeRetry'

/** Don't refetch when the window was left for less than this, in ms. */
const MIN_ABSENCE = 5000
/** How long the scroll position is kept while content is refetched, in ms. */
const LOAD_TIME = 5000
/** Limits of the retry delay, in ms. */
const MIN_BACKOFF = 1000
const MAX_BACKOFF = 30_000
/** The server's default page size. */
const DEFAULT_PAGE_SIZE = 10
/** Queries with a longer list than this aren't refetched. */
const MAX_REFETCHED = 100

type QueryResult = Record<string, unknown> | null | undefined

/**
 * `limit` is the name of a query variable. Returns how many entries are loaded of the list whose length it sets, or of the longest one if
 * it sets several.
 */
function countLoaded(limit: string, selection: SelectionSetNode | undefined, result: QueryResult): number {
  if (!selection || !result) return 0
  const counts = selection.selections.map((field) => {
    if (field.kind !== Kind.FIELD) return 0
    const value = result[(field.alias ?? field.name).value] as QueryResult
    const isLimited = field.arguments?.some((argument) => argument.value.kind === Kind.VARIABLE && argument.value.name.value === limit)
    if (!isLimited) return countLoaded(limit, field.selectionSet, value)
    return [value, ...Object.values(value ?? {})].find(Array.isArray)?.length ?? 0
  })
  return Math.max(0, ...counts)
}

/** The limit variables to raise, so that a refetch returns all loaded entries and not only the first page. */
function loadedLimits(observable: ObservableQuery): [name: string, limit: number][] {
  const { selectionSet, variableDefinitions = [] } = observable.query.definitions[0] as OperationDefinitionNode
  return variableDefinitions.flatMap(({ variable: { name } }) => {
    const count = /limit$/i.test(name.value) ? countLoaded(name.value, selectionSet, observable.getCurrentResult().data as QueryResult) : 0
    return count > (observable.variables[name.value] ?? DEFAULT_PAGE_SIZE) ? [[name.value, count]] : []
  })
}

const isNetworkFailure = ({ error }: { error?: unknown }) => Boolean(error) && !CombinedGraphQLErrors.is(error)

/** Forms load their data once, and a list sorted for voting must not change while the user votes. */
const isRefetched = ({ query, options, variables }: ObservableQuery) =>
  !isMarked(query, 'noRefetch') && options.initialFetchPolicy === 'cache-and-network' && variables.sortType !== FilterType.Vote

/**
 * Refetches the queries on screen when the user returns to the window, and retries those that failed on the network. Returns a function
 * that stops it.
 */
export function refetchOnFocus(client: ApolloClient) {
  async function refetch(observable: ObservableQuery): Promise<void> {
    const { query, variables } = observable
    const limits = loadedLimits(observable)
    if (limits.some(([, limit]) => limit > MAX_REFETCHED)) return
    const { data } = await client.query({ query, variables: { ...variables, ...Object.fromEntries(limits) }, fetchPolicy: 'no-cache' })
    // The user has loaded another page meanwhile: refetch with the new limits, or it would be lost.
    if (!equal(loadedLimits(observable), limits)) return refetch(observable)
    client.writeQuery({ query, variables, data })
    if (observable.getCurrentResult().error) observable.reobserve()
  }

  async function refetchAfter(delay: number, observable: ObservableQuery): Promise<void> {
    if (delay) await waitBeforeRetry(delay)
    try {
      if (observable.hasObservers()) await refetch(observable)
    } catch (error) {
      // The server rejected the query. `client.query` doesn't tell the screen about the error, but `observable.refetch` does.
      if (CombinedGraphQLErrors.is(error)) observable.refetch().catch(() => undefined)
      else return refetchAfter(Math.min(2 * delay || MIN_BACKOFF, MAX_BACKOFF), observable)
    }
  }

  const refetching = new Set<ObservableQuery>()
  function refetchAll(shouldRefetch: (observable: ObservableQuery) => boolean, delay = 0) {
    for (const observable of client.getObservableQueries('active')) {
      if (refetching.has(observable) || !shouldRefetch(observable)) continue
      refetching.add(observable)
      refetchAfter(delay, observable).finally(() => refetching.delete(observable))
    }
  }

  const { link } = client
  const refetchFailed = () => refetchAll((observable) => isNetworkFailure(observable.getCurrentResult()), MIN_BACKOFF)
  client.setLink(ApolloLink.from([new ErrorLink((failure) => void (isNetworkFailure(failure) && setTimeout(refetchFailed))), link]))
  // Queries that are already running don't pass this link, so check them when they finish.
  for (const observable of client.getObservableQueries('active'))
    observable.pipe(takeWhile(({ loading }) => loading)).subscribe({ complete: refetchFailed })

  let leftAt = 0
  function handleEvent({ type }: Event) {
    if (type === 'blur' || document.visibilityState !== 'visible') {
      leftAt ||= Date.now()
      return
    }
    if (leftAt && Date.now() - leftAt >= MIN_ABSENCE) {
      keepScrollPosition(LOAD_TIME)
      refetchAll(isRefetched)
    }
    leftAt = 0
  }
  const listening = new AbortController()
  for (const event of ['blur', 'focus', 'visibilitychange']) addEventListener(event, handleEvent, { signal: listening.signal })
  return () => {
    listening.abort()
    client.setLink(link)
  }
}

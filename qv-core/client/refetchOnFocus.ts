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
/** The page has finished loading by then, in ms. */
const LOAD_TIME = 5000
/** Limits of the retry delay, in ms. */
const MIN_BACKOFF = 1000
const MAX_BACKOFF = 30_000
/** The server's default page size. */
const DEFAULT_PAGE_SIZE = 10
/** Lists with more loaded entries aren't refetched. */
const MAX_REFETCHED = 100

type QueryResult = Record<string, unknown> | null | undefined

/** How many entries of the lists limited by the variable `limit` are loaded. */
function countLoaded(limit: string, asked: SelectionSetNode | undefined, answer: QueryResult): number {
  if (!asked || !answer) return 0
  const counts = asked.selections.map((field) => {
    if (field.kind !== Kind.FIELD) return 0
    const value = answer[(field.alias ?? field.name).value] as QueryResult
    const isLimited = field.arguments?.some((argument) => argument.value.kind === Kind.VARIABLE && argument.value.name.value === limit)
    if (!isLimited) return countLoaded(limit, field.selectionSet, value)
    return [value, ...Object.values(value ?? {})].find(Array.isArray)?.length ?? 0
  })
  return Math.max(0, ...counts)
}

/** The limit variables with which one query returns every entry that is loaded now, for lists that have grown since the first page. */
function loadedLimits(question: ObservableQuery): [name: string, limit: number][] {
  const { selectionSet, variableDefinitions = [] } = question.query.definitions[0] as OperationDefinitionNode
  return variableDefinitions.flatMap(({ variable: { name } }) => {
    const count = /limit$/i.test(name.value) ? countLoaded(name.value, selectionSet, question.getCurrentResult().data as QueryResult) : 0
    return count > (question.variables[name.value] ?? DEFAULT_PAGE_SIZE) ? [[name.value, count]] : []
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
  async function refetch(question: ObservableQuery): Promise<void> {
    const { query, variables } = question
    const limits = loadedLimits(question)
    if (limits.some(([, limit]) => limit > MAX_REFETCHED)) return
    const { data } = await client.query({ query, variables: { ...variables, ...Object.fromEntries(limits) }, fetchPolicy: 'no-cache' })
    // The user has loaded another page meanwhile: refetch with the new limits, or it would be lost.
    if (!equal(loadedLimits(question), limits)) return refetch(question)
    client.writeQuery({ query, variables, data })
    if (question.getCurrentResult().error) question.reobserve()
  }

  async function renewAfter(pause: number, question: ObservableQuery): Promise<void> {
    if (pause) await waitBeforeRetry(pause)
    try {
      if (question.hasObservers()) await refetch(question)
    } catch (error) {
      // The server rejected the query. Refetching it through the query itself lets the screen show the error.
      if (CombinedGraphQLErrors.is(error)) question.refetch().catch(() => undefined)
      else return renewAfter(Math.min(2 * pause || MIN_BACKOFF, MAX_BACKOFF), question)
    }
  }

  const asked = new Set<ObservableQuery>()
  function ask(isWanted: (question: ObservableQuery) => boolean, pause = 0) {
    for (const question of client.getObservableQueries('active')) {
      if (asked.has(question) || !isWanted(question)) continue
      asked.add(question)
      renewAfter(pause, question).finally(() => asked.delete(question))
    }
  }

  const { link } = client
  const askForLost = () => ask((question) => isNetworkFailure(question.getCurrentResult()), MIN_BACKOFF)
  client.setLink(ApolloLink.from([new ErrorLink((failure) => void (isNetworkFailure(failure) && setTimeout(askForLost))), link]))
  // Queries that were sent before this started report no error here, so check them when they finish.
  for (const question of client.getObservableQueries('active'))
    question.pipe(takeWhile(({ loading }) => loading)).subscribe({ complete: askForLost })

  let leftAt = 0
  function turn({ type }: Event) {
    if (type === 'blur' || document.visibilityState !== 'visible') {
      leftAt ||= Date.now()
      return
    }
    if (leftAt && Date.now() - leftAt >= MIN_ABSENCE) {
      keepScrollPosition(LOAD_TIME)
      ask(isRefetched)
    }
    leftAt = 0
  }
  const listening = new AbortController()
  for (const event of ['blur', 'focus', 'visibilitychange']) addEventListener(event, turn, { signal: listening.signal })
  return () => {
    listening.abort()
    client.setLink(link)
  }
}

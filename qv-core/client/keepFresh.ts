import { type ApolloClient, ApolloLink, CombinedGraphQLErrors, type ObservableQuery } from '@apollo/client'
import { ErrorLink } from '@apollo/client/link/error'
import { equal } from '@wry/equality'
import { Kind, type OperationDefinitionNode, type SelectionSetNode } from 'graphql'
import { isMarked } from 'qv-core/graphql/document'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { keepPlace } from 'qv-core/utilities/keepPlace'
import { takeWhile } from 'rxjs'
import { pauseBetweenTries } from './pauseBetweenTries'

/** Who has looked away for less finds things as he left them. */
const ABSENCE = 5000
/** By then the page has changed as far as it will. */
const ARRIVAL = 5000
/** Between two tries. */
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 30_000
/** The server gives so many where nobody says how many he wants. */
const USUAL_PAGE = 10
/** So much is asked for anew at once. Who has read further has enough before him. */
const MOST_RENEWED = 100

type Answer = Record<string, unknown> | null | undefined

/** How many there are on screen of what a variable limits. */
function countShown(limit: string, asked: SelectionSetNode | undefined, answer: Answer): number {
  if (!asked || !answer) return 0
  const counts = asked.selections.map((field) => {
    if (field.kind !== Kind.FIELD) return 0
    const value = answer[(field.alias ?? field.name).value] as Answer
    const isLimited = field.arguments?.some((argument) => argument.value.kind === Kind.VARIABLE && argument.value.name.value === limit)
    if (!isLimited) return countShown(limit, field.selectionSet, value)
    return [value, ...Object.values(value ?? {})].find(Array.isArray)?.length ?? 0
  })
  return Math.max(0, ...counts)
}

/** The limits with which a question brings all that somebody has read, where a list has grown since it was asked. */
function limitsAsRead(question: ObservableQuery): [name: string, limit: number][] {
  const { selectionSet, variableDefinitions = [] } = question.query.definitions[0] as OperationDefinitionNode
  return variableDefinitions.flatMap(({ variable: { name } }) => {
    const count = /limit$/i.test(name.value) ? countShown(name.value, selectionSet, question.getCurrentResult().data as Answer) : 0
    return count > (question.variables[name.value] ?? USUAL_PAGE) ? [[name.value, count]] : []
  })
}

const isCutOff = ({ error }: { error?: unknown }) => Boolean(error) && !CombinedGraphQLErrors.is(error)

/** Forms ask when they begin, and what is voted on stays until somebody has voted. */
const isRenewed = ({ query, options, variables }: ObservableQuery) =>
  !isMarked(query, 'still') && options.initialFetchPolicy === 'cache-and-network' && variables.sortType !== FilterType.Vote

/**
 * Keeps what is on screen as the server has it: whoever comes back to the window finds what has changed meanwhile, and what
 * the network has cut off is asked for until it is there. Returns what ends it.
 */
export function keepFresh(client: ApolloClient) {
  async function renew(question: ObservableQuery): Promise<void> {
    const { query, variables } = question
    const limits = limitsAsRead(question)
    if (limits.some(([, limit]) => limit > MOST_RENEWED)) return
    const { data } = await client.query({ query, variables: { ...variables, ...Object.fromEntries(limits) }, fetchPolicy: 'no-cache' })
    // Who reads on meanwhile keeps what has come.
    if (!equal(limitsAsRead(question), limits)) return renew(question)
    client.writeQuery({ query, variables, data })
    if (question.getCurrentResult().error) question.reobserve()
  }

  async function renewAfter(pause: number, question: ObservableQuery): Promise<void> {
    if (pause) await pauseBetweenTries(pause)
    try {
      if (question.hasObservers()) await renew(question)
    } catch (error) {
      // What the server refuses by now, the screen says itself.
      if (CombinedGraphQLErrors.is(error)) question.refetch().catch(() => undefined)
      else return renewAfter(Math.min(2 * pause || FIRST_PAUSE, LONGEST_PAUSE), question)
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
  const askForLost = () => ask((question) => isCutOff(question.getCurrentResult()), FIRST_PAUSE)
  client.setLink(ApolloLink.from([new ErrorLink((failure) => void (isCutOff(failure) && setTimeout(askForLost))), link]))
  // What was sent before that fails unheard.
  for (const question of client.getObservableQueries('active'))
    question.pipe(takeWhile(({ loading }) => loading)).subscribe({ complete: askForLost })

  let leftAt = 0
  function turn({ type }: Event) {
    if (type === 'blur' || document.visibilityState !== 'visible') {
      leftAt ||= Date.now()
      return
    }
    if (leftAt && Date.now() - leftAt >= ABSENCE) {
      keepPlace(ARRIVAL)
      ask(isRenewed)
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

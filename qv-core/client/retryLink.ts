import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { randomId } from 'qv-core/utilities/randomId'
import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { catchError, tap, throwError } from 'rxjs'
import { getSessionUserId } from './sessionToken'

interface UnansweredMutation {
  key: string
  name: string
  /** The variables as JSON. Stored under this name by earlier releases too. */
  question: string
  /** The state that the user wants. It is only set for mutations that toggle something, whose variables are the same for both states. */
  wanted?: unknown
}

/** Passwords and tokens are never written to browser storage. */
const withoutSecrets = (name: string, value: unknown) => (/password|token/i.test(name) ? undefined : value)

const isUndo = (name: string) => /^(archive|cancel|delete)/i.test(name)

/**
 * Retries a request once when its response was lost, except for background mutations. All other mutations carry an idempotency key, so that
 * the server doesn't execute a retry a second time. If a mutation marked `@idempotent` gets no response at all, its key is stored and
 * reused when the user repeats the same action, even after a reload. A logout deletes the stored keys.
 */
export function createRetryLink() {
  /** For each running mutation, by idempotency key: the function that writes the key to session storage. */
  const running = new Map<string, () => void>()
  // These keys are only stored when the page may be closed. A duplicated tab starts with a copy of the session storage, and the server
  // would take the same message from both tabs for a retry.
  const storeRunning = () => {
    for (const store of running.values()) store()
  }
  addEventListener('pagehide', storeRunning)
  document.addEventListener('visibilitychange', storeRunning)

  return new ApolloLink((operation, forward) => {
    const { operationName: name = '', operationType, variables, query } = operation
    const send = () =>
      forward(operation).pipe(catchError((error) => (error instanceof TypeError ? forward(operation) : throwError(() => error))))
    if (operationType !== 'mutation') return send()
    if (isMarked(query, 'background')) return forward(operation)
    const storage = userSessionStorage(getSessionUserId() ?? '', 'tries')
    const read = (): UnansweredMutation[] => JSON.parse(storage.read() || '[]')
    const write = (mutations: UnansweredMutation[]) => storage.write(mutations.length > 0 ? JSON.stringify(mutations) : '')

    const { wanted } = operation.getContext()
    const variablesText = JSON.stringify(variables, withoutSecrets)
    const isSameAction = (each: UnansweredMutation) => each.name === name && each.question === variablesText
    // An identical request that starts while the first is still running is a second action, not a retry.
    const previous = read().find((each) => isSameAction(each) && each.wanted === wanted && !running.has(each.key))
    const key = previous?.key ?? randomId()
    // The stored mutations without this one. An unanswered attempt at the opposite is left out too, such as a like that the user now takes
    // back.
    const readOthers = () => read().filter((each) => !isSameAction(each) || (each.wanted === wanted && each.key !== key))
    const store = () => write([...readOthers(), { key, name, question: variablesText, wanted }])
    if (isMarked(query, 'idempotent')) {
      write(readOthers())
      running.set(key, store)
    }
    operation.setContext(({ headers }) => ({ headers: { ...headers, 'Idempotency-Key': key } }))
    // Once a comment has been deleted, adding the same text again is a new action, not a retry. So a successful deletion drops the keys of
    // everything but deletions, and any other successful mutation drops the keys of deletions.
    const deleteKeys = () => write(read().filter((each) => each.key !== key && isUndo(each.name) === isUndo(name)))
    return send().pipe(
      tap({
        next: deleteKeys,
        error: (error) => (CombinedGraphQLErrors.is(error) ? deleteKeys() : running.get(key)?.()),
        finalize: () => void running.delete(key),
      }),
    )
  })
}

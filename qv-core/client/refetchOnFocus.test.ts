// @vitest-environment happy-dom
import { ApolloClient, ApolloLink, CombinedGraphQLErrors, type DocumentNode, gql, InMemoryCache } from '@apollo/client'
import { from } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { refetchOnFocus } from './refetchOnFocus'

const EVENT = gql`query Event { event }`
const CHAT = Object.assign(gql`query Chat { chat }`, { mark: 'noRefetch' })
const POSTS = gql`query Posts($limit: Int, $sortType: String) { posts(limit: $limit, sortType: $sortType) { results } }`
const GROUP = gql`query Group($limit: Int = 15) { group { tags dashboard(limit: $limit) { hasMore results } } }`

const list = (length: number) => ({ hasMore: true, results: Array.from({ length }, (_, index) => index) })
const FIRST = {
  event: 'at noon',
  chat: 'Ahoy',
  posts: { results: list(12).results },
  group: { tags: list(40).results, dashboard: list(17) },
}

const server = vi.fn<(operation: ApolloLink.Operation) => object>()
let client: ApolloClient
let end: () => void

beforeEach(() => {
  server.mockReset().mockReturnValue(FIRST)
  const link = new ApolloLink((operation) => {
    const result = server(operation)
    return from(result instanceof Error ? Promise.reject(result) : Promise.resolve({ data: result }))
  })
  // The defaults of the real client.
  const watchQuery = { fetchPolicy: 'cache-and-network', nextFetchPolicy: 'cache-first' } as const
  client = new ApolloClient({ cache: new InMemoryCache(), link, defaultOptions: { watchQuery } })
  end = refetchOnFocus(client)
})
afterEach(() => {
  end()
  client.stop()
})

/** Watches a query, as a screen does. */
function show(query: DocumentNode, variables = {}) {
  const observable = client.watchQuery<Record<string, unknown>>({ query, variables })
  observable.subscribe({})
  return () => observable.getCurrentResult()
}

function comeBackAfter(seconds: number) {
  dispatchEvent(new Event('blur'))
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + seconds * 1000)
  dispatchEvent(new Event('focus'))
  clock.mockRestore()
}

it('when the user returns to the window, active queries are refetched with as many list entries as were loaded', async () => {
  const event = show(EVENT)
  show(CHAT)
  show(GROUP)
  show(POSTS, { limit: 10 })
  show(POSTS, { limit: 10, sortType: 'vote' })
  await vi.waitFor(() => expect(event().data).toEqual({ event: 'at noon' }))
  server.mockClear().mockReturnValue({ ...FIRST, event: 'at six' })
  comeBackAfter(2)
  expect(server).not.toHaveBeenCalled()
  comeBackAfter(20)
  await vi.waitFor(() => expect(event().data).toEqual({ event: 'at six' }))
  expect(server.mock.calls.map(([{ operationName, variables }]) => [operationName, variables])).toEqual([
    ['Event', {}],
    ['Group', { limit: 17 }],
    ['Posts', { limit: 12 }],
  ])
})

it('a query that failed because of the network is repeated until it succeeds', async () => {
  server.mockReturnValue(new TypeError('Failed to fetch'))
  const event = show(EVENT)
  await vi.waitFor(() => expect(event().error).toBeDefined())
  await vi.waitFor(() => expect(server).toHaveBeenCalledTimes(2))
  server.mockReturnValue(FIRST)
  await vi.waitFor(() => expect([event().data, event().error]).toEqual([{ event: 'at noon' }, undefined]))
})

it("an error that the server returns for a refetched query is shown, and the query isn't retried", async () => {
  const event = show(EVENT)
  await vi.waitFor(() => expect(event().data).toBeDefined())
  server.mockReturnValue(new CombinedGraphQLErrors({ errors: [{ message: 'This group is private.' }] }))
  comeBackAfter(20)
  await vi.waitFor(() => expect(event().error?.message).toBe('This group is private.'))
  expect(server).toHaveBeenCalledTimes(3)
})

it('a query that was already running when refetchOnFocus started is also repeated after a network failure', async () => {
  end()
  server.mockReturnValueOnce(new TypeError('Failed to fetch'))
  const event = show(EVENT)
  end = refetchOnFocus(client)
  await vi.waitFor(() => expect([event().data, event().error]).toEqual([{ event: 'at noon' }, undefined]), 3000)
})

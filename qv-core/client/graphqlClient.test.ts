// @vitest-environment happy-dom
import { gql } from '@apollo/client'
import { MarkCardsReadForLoggedInUser } from 'qv-core/graphql/card/generated/mutations'
import { AddComment, DeleteComment } from 'qv-core/graphql/comment/generated/mutations'
import { CreateUser } from 'qv-core/graphql/user/generated/mutations'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { clearUserSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { beforeEach, expect, it, vi } from 'vitest'
import { createGraphQLClient } from './graphqlClient'
import { getSessionToken, renewLogin, setSessionToken } from './sessionToken'

const database = vi.hoisted(() => new Map<string, unknown>())
vi.mock('idb-keyval', () => ({
  get: async (key: string) => {
    if (database.has('broken')) throw new Error('no database')
    return database.has('unresponsive') ? new Promise(() => {}) : database.get(key)
  },
  set: async (key: string, value: unknown) => void database.set(key, value),
  del: async (key: string) => (database.has('unresponsive') ? new Promise(() => {}) : void database.delete(key)),
}))

const QUERY = Object.assign(gql`query Me { me { __typename _id name } }`, { hash: 'short' })
const ADA = { data: { me: { __typename: 'User', _id: 'ada', name: 'Ada' } } }

const json = (body: object, status = 200) => Response.json(body, { status })
const server = vi.fn<(body: { query?: string; extensions: object }, headers: Headers) => Response>()

beforeEach(() => {
  database.clear()
  localStorage.clear()
  sessionStorage.clear()
  window.prefetched = undefined
  server.mockReset().mockImplementation(() => json(ADA))
  vi.stubGlobal('fetch', async (_url: string, init: RequestInit) => server(JSON.parse(init.body as string), new Headers(init.headers)))
})

it('the client sends only the hash of a query, and adds its text if the server does not know the hash', async () => {
  server.mockImplementation(({ query }) =>
    query ? json(ADA) : json({ errors: [{ message: 'PersistedQueryNotFound', extensions: { code: 'PERSISTED_QUERY_NOT_FOUND' } }] }),
  )
  const client = await createGraphQLClient()
  expect((await client.query({ query: QUERY })).data).toEqual(ADA.data)
  const [[first], [second]] = server.mock.calls
  expect(first.query).toBeUndefined()
  expect(second.extensions).toMatchObject({ persistedQuery: { version: 1, sha256Hash: 'short' } })
  expect(second.query).toContain('query Me')
})

it('each request contains the client name, and the session token that is current when it is sent', async () => {
  const client = await createGraphQLClient()
  const headersOfNext = async () => {
    await client.query({ query: QUERY, fetchPolicy: 'network-only' })
    return server.mock.lastCall![1]
  }
  expect((await headersOfNext()).get('authorization')).toBe('')
  setSessionToken('ada-token')
  const headers = await headersOfNext()
  expect(headers.get('authorization')).toBe('Bearer ada-token')
  expect(headers.get('apollographql-client-name')).toBe(`web: ${location.host}`)
  expect(headers.get('apollographql-client-version')).toBe('4.31.0')
})

it('a prefetched result is used once, only in the session that it was fetched for, and not after a mutation', async () => {
  vi.spyOn(performance, 'now').mockReturnValue(100)
  setSessionToken('ada-token')
  const client = await createGraphQLClient()
  const fetchUser = async () => (await client.query({ query: QUERY, fetchPolicy: 'network-only' })).data
  await fetchUser()
  // What the host page reads on its next load.
  const [{ body, headers }] = JSON.parse(localStorage.getItem('asked-first')!)[location.pathname]
  expect(headers).not.toHaveProperty('authorization')

  const prefetched = { data: { me: { __typename: 'User', _id: 'ada', name: 'Early Ada' } } }
  const prefetch = (authorization: string) => {
    window.prefetched = [{ body, authorization, response: Promise.resolve(json(prefetched)) }]
  }
  prefetch('Bearer ada-token')
  expect([await fetchUser(), await fetchUser()]).toEqual([prefetched.data, ADA.data])
  prefetch('Bearer ben-token')
  expect(await fetchUser()).toEqual(ADA.data)
  prefetch('Bearer ada-token')
  await client.mutate({ mutation: gql`mutation Rename { me { __typename _id name } }` })
  expect(await fetchUser()).toEqual(ADA.data)
  setSessionToken('ben-token')
  expect(localStorage.getItem('asked-first')).toBeNull()
})

it('a repeated mutation only reuses the idempotency key if the previous attempt got no response', async () => {
  const keyOf = async (body: string, wanted?: boolean) => {
    // The user may reload the page in between.
    const client = await createGraphQLClient()
    await client.mutate({ mutation: AddComment, variables: { streamId: 'post', body }, context: { wanted } }).catch(() => undefined)
    return server.mock.lastCall![1].get('idempotency-key')
  }
  server.mockImplementation(() => json({ data: { addComment: null } }))
  const confirmed = await keyOf('Yes')
  expect(confirmed).toBeTruthy()
  server.mockImplementation(() => {
    throw new TypeError('Failed to fetch')
  })
  const lost = await keyOf('Yes')
  expect(lost).not.toBe(confirmed)
  expect(await keyOf('No')).not.toBe(lost)
  const liked = await keyOf('A heart', true)
  server.mockImplementation(() => json({ data: { addComment: null } }))
  expect(await keyOf('Yes')).toBe(lost)
  expect(await keyOf('Yes')).not.toBe(lost)
  // The same variables can mean the opposite, such as taking a like back.
  expect([await keyOf('A heart', false), await keyOf('A heart', true)]).not.toContain(liked)

  server.mockImplementation(() => {
    throw new TypeError('Failed to fetch')
  })
  const deleted = await keyOf('Regretted')
  server.mockImplementation(() => json({ data: { addComment: null, deleteComment: null } }))
  await (await createGraphQLClient()).mutate({ mutation: DeleteComment, variables: { _id: 'regretted' } })
  expect(await keyOf('Regretted')).not.toBe(deleted)
})

it.each([
  ['adding a comment', AddComment, { streamId: 'post', body: 'Yes' }],
  ['deleting a comment', DeleteComment, { _id: 'regretted' }],
])('when the response is lost, the client retries %s with the same idempotency key', async (_title, mutation, variables) => {
  const client = await createGraphQLClient()
  const change = () => client.mutate({ mutation: mutation as typeof AddComment, variables: variables as never })
  server.mockImplementationOnce(() => {
    throw new TypeError('Failed to fetch')
  })
  server.mockImplementation(() => json({ data: { addComment: null, deleteComment: null } }))
  await change()
  const [lost, again, ...more] = server.mock.calls.map(([, headers]) => headers.get('idempotency-key'))
  expect([lost, more]).toEqual([again, []])
  expect(lost).toBeTruthy()

  server.mockClear().mockImplementation(() => json({ errors: [{ message: 'Not here.' }] }))
  await expect(change()).rejects.toThrow('Not here.')
  expect(server).toHaveBeenCalledOnce()
})

it("the idempotency key of a running mutation is stored when the page is closed, but isn't shared with a duplicated tab", async () => {
  const keyOfNext = async () => {
    server.mockClear()
    void (await createGraphQLClient()).mutate({ mutation: AddComment, variables: { streamId: 'post', body: 'Yes' } })
    await vi.waitFor(() => expect(server).toHaveBeenCalled())
    return server.mock.lastCall![1].get('idempotency-key')
  }
  vi.stubGlobal('fetch', (_url: string, init: RequestInit) => {
    server(JSON.parse(init.body as string), new Headers(init.headers))
    return new Promise(() => {})
  })
  const running = await keyOfNext()
  // Each client stands for a page with a copy of the same session storage.
  expect(await keyOfNext()).not.toBe(running)
  sessionStorage.clear()
  dispatchEvent(new Event('pagehide'))
  expect(sessionStorage.getItem('unsent  tries')).toContain(running)
})

it('two identical mutations that run at the same time are each retried with their own idempotency key', async () => {
  const client = await createGraphQLClient()
  const comment = () => client.mutate({ mutation: AddComment, variables: { streamId: 'post', body: 'Yes' } }).catch(() => undefined)
  server.mockImplementation(() => {
    throw new TypeError('Failed to fetch')
  })
  await Promise.all([comment(), comment()])
  server.mockImplementation(() => json({ data: { addComment: null } }))
  await comment()
  await comment()
  const [one, other, ...again] = server.mock.calls.map(([, headers]) => headers.get('idempotency-key'))
  expect(one).not.toBe(other)
  expect(again).toEqual([one, other, one, other])
})

it('stored idempotency keys contain no password, and are deleted on logout', async () => {
  const client = await createGraphQLClient()
  server.mockImplementation(() => {
    throw new TypeError('Failed to fetch')
  })
  const input = { email: 'ada@example.org', password: 'Kingfisher-9' }
  await client.mutate({ mutation: CreateUser, variables: { input } }).catch(() => undefined)
  expect(JSON.stringify(sessionStorage)).toContain('ada@example.org')
  expect(JSON.stringify(sessionStorage)).not.toContain('Kingfisher')
  clearUserSessionStorage()
  expect(sessionStorage).toHaveLength(0)
})

it('a query is repeated if a mutation finished while the query was running', async () => {
  const client = await createGraphQLClient()
  const results = [ADA, { data: { me: { __typename: 'User', _id: 'ada', name: 'Countess' } } }]
  const pending: (() => void)[] = []
  vi.stubGlobal('fetch', async (_url: string, init: RequestInit) => {
    const { operationName } = JSON.parse(init.body as string)
    if (operationName !== 'Me') return json({ data: { done: true, markCardsReadForLoggedInUser: true } })
    const result = results.shift()!
    await new Promise<void>((resolve) => pending.push(resolve))
    return json(result)
  })
  const result = client.query({ query: QUERY, fetchPolicy: 'network-only' })
  await vi.waitFor(() => expect(pending).toHaveLength(1))
  await client.mutate({ mutation: gql`mutation Rename { done }` })
  pending[0]()
  await vi.waitFor(() => expect(pending).toHaveLength(2))
  await client.mutate({ mutation: MarkCardsReadForLoggedInUser, variables: { cardIds: [] } })
  pending[1]()
  expect((await result).data).toMatchObject({ me: { name: 'Countess' } })
})

it('a mutation succeeds even if a query that is refetched after it fails', async () => {
  const client = await createGraphQLClient()
  const observable = client.watchQuery({ query: QUERY })
  observable.subscribe({})
  await vi.waitFor(() => expect(observable.getCurrentResult().data).toEqual(ADA.data))
  server.mockImplementation((body) => {
    if ('operationName' in body && body.operationName === 'Me') throw new TypeError('Failed to fetch')
    return json({ data: { saved: true } })
  })
  const change = { mutation: gql`mutation Save { saved }`, refetchQueries: ['Me'], awaitRefetchQueries: true }
  expect((await client.mutate(change)).data).toEqual({ saved: true })
  expect(server.mock.calls.filter(([body]) => 'operationName' in body && body.operationName === 'Save')).toHaveLength(1)
})

it('the user is logged out when the server rejects their session token', async () => {
  const assignLocation = vi.spyOn(location, 'assign').mockImplementation(() => undefined)
  const client = await createGraphQLClient()
  setSessionToken('old')
  await client.query({ query: QUERY })
  database.set('cache', '{}')

  server.mockImplementation(() => json({ message: 'You have been logged out.' }, 401))
  await expect(client.query({ query: QUERY, fetchPolicy: 'network-only' })).rejects.toThrow()
  await vi.waitFor(() => expect(assignLocation).toHaveBeenCalledWith('/login?ended=login&returnTo=/'))
  expect(getSessionToken()).toBeNull()
  expect(client.extract()).toEqual({})
  // Clients of earlier tests may save their own cache meanwhile.
  expect(database.get('cache')).not.toBe('{}')
})

/** Comes back to the page after it was left, as the back-forward cache does. */
const restorePage = () => dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
const tokenOf = (userId: string, login = 1) => `${btoa(JSON.stringify({ userId, login }))}.signature`

it('a request that one user started is never sent with the session token of the next user', async () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  restorePage()
  reload.mockClear()
  const client = await createGraphQLClient()
  const comment = (body: string) => client.mutate({ mutation: AddComment, variables: { streamId: 'post', body } })
  // A visitor who logs in keeps what they have started.
  server.mockImplementation(() => json({ data: { addComment: null } }))
  await comment('A visitor')
  setSessionToken(tokenOf('ada'))
  await comment('Ada')
  setSessionToken(tokenOf('ada', 2))
  await comment('Ada, whose login was renewed')
  expect(reload).not.toHaveBeenCalled()
  server.mockClear()
  setSessionToken(tokenOf('ben'))
  void comment('What Ada still had to say')
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  // Switching accounts opens another page, which a reload would prevent.
  leavePage(() => undefined)
  void comment('A double tap')
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(reload).toHaveBeenCalledOnce()
  expect(server).not.toHaveBeenCalled()
})

it('a page restored from the back-forward cache is reloaded if the user has logged out since', async () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  const client = await createGraphQLClient()
  setSessionToken(tokenOf('ada'))
  await client.query({ query: QUERY })
  reload.mockClear()
  restorePage()
  expect(reload).not.toHaveBeenCalled()
  localStorage.clear()
  restorePage()
  expect(reload).toHaveBeenCalled()
})

it('the user stays logged in when the server rejects a query that was sent with an older session token', async () => {
  const client = await createGraphQLClient()
  setSessionToken(tokenOf('ada'))
  server.mockImplementation(() => {
    setSessionToken(tokenOf('ada', 2))
    return json({ message: 'You have been logged out.' }, 401)
  })
  await expect(client.query({ query: QUERY, fetchPolicy: 'network-only' })).rejects.toThrow()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(getSessionToken()).toBe(tokenOf('ada', 2))
})

it('a query that is rejected while another window renews the session token is repeated with the new token', async () => {
  const assignLocation = vi.spyOn(location, 'assign').mockImplementation(() => undefined)
  assignLocation.mockClear()
  const client = await createGraphQLClient()
  setSessionToken(tokenOf('ada'))
  server.mockImplementation((_, headers) =>
    headers.get('authorization') === `Bearer ${tokenOf('ada', 2)}` ? json(ADA) : json({ message: 'You have been logged out.' }, 401),
  )
  const { result } = await renewLogin(async () => {
    const result = client.query({ query: QUERY })
    await vi.waitFor(() => expect(server).toHaveBeenCalled())
    localStorage.setItem('jwt', tokenOf('ada', 2))
    return { result }
  })
  expect((await result).data).toEqual(ADA.data)
  expect(assignLocation).not.toHaveBeenCalled()
})

it('a prefetched result is shown at once, but only written to the cache when one of its records changes', async () => {
  const body = JSON.stringify({ variables: {}, extensions: { persistedQuery: { sha256Hash: 'short' } } })
  window.prefetched = [{ body, authorization: '', response: Promise.resolve(json(ADA)) }]
  const client = await createGraphQLClient()
  await vi.waitFor(() => expect(client.cache.diff({ query: QUERY, optimistic: true }).complete).toBe(true))
  const seen: unknown[] = []
  const watching = client
    .watchQuery<typeof ADA.data>({ query: QUERY, fetchPolicy: 'cache-first' })
    .subscribe(({ data }) => seen.push((data as typeof ADA.data).me.name))
  await vi.waitFor(() => expect(seen).toEqual(['Ada']))
  expect(client.extract()).toEqual({})
  client.cache.modify({ id: 'User:ada', fields: { name: () => 'Countess' } })
  await vi.waitFor(() => expect(seen).toEqual(['Ada', 'Countess']))
  watching.unsubscribe()
})

it('a prefetched result that arrives after the cache was reset is ignored', async () => {
  let respond = (_response: Response) => {}
  const response = new Promise<Response>((resolve) => {
    respond = resolve
  })
  const body = JSON.stringify({ variables: {}, extensions: { persistedQuery: { sha256Hash: 'short' } } })
  window.prefetched = [{ body, authorization: '', response }]
  const { cache } = await createGraphQLClient()
  await import('./deferCacheWrites')
  await cache.reset()
  respond(json(ADA))
  await response
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(cache.diff({ query: QUERY, optimistic: true, returnPartialData: true }).complete).toBe(false)
})

const isSaved = (text: string) =>
  vi.waitFor(async () => expect(await new Response(database.get('cache') as Blob).text()).toContain(text), 5000)

it('the cache of the last visit is restored, unless it has another schema version', async () => {
  const visit = await createGraphQLClient()
  await visit.query({ query: QUERY })
  await isSaved('Ada')

  const read = async () => (await createGraphQLClient()).readQuery({ query: QUERY })
  expect(await read()).toEqual(ADA.data)
  database.set('cache-schema-version', '2.0.0')
  expect(await read()).toBeNull()
  expect(database.get('cache-schema-version')).toBe('3.0.2')
})

it('only the first page of a long list is restored from the cache of the last visit', async () => {
  const News = gql`query News { paginatedNewsFeed { __typename results { __typename _id } hasMore cursor } }`
  const page = (length: number) => ({
    __typename: 'PaginatedCards',
    hasMore: true,
    cursor: length === 60 ? 'card-59' : null,
    results: Array.from({ length }, (_, number) => ({ __typename: 'ContentCard', _id: `card-${number}` })),
  })
  const visit = await createGraphQLClient()
  visit.writeQuery({ query: News, data: { paginatedNewsFeed: page(60) } })
  await isSaved('card-0')
  const { cache } = await createGraphQLClient()
  expect(cache.readQuery({ query: News })).toEqual({ paginatedNewsFeed: page(25) })
  expect(Object.keys(cache.extract() as object)).toHaveLength(26)
})

it('a result is cached even if it equals the current optimistic update', async () => {
  const { cache } = await createGraphQLClient()
  const renamed = { me: { ...ADA.data.me, name: 'Countess' } }
  cache.writeQuery({ query: QUERY, data: ADA.data })
  cache.recordOptimisticTransaction(() => cache.writeQuery({ query: QUERY, data: renamed }), 'renaming')
  cache.writeQuery({ query: QUERY, data: renamed })
  cache.removeOptimistic('renaming')
  expect(cache.readQuery({ query: QUERY })).toEqual(renamed)
})

it.each(['broken', 'unresponsive'])('queries and logging out work if IndexedDB is %s', async (state) => {
  database.set(state, true)
  const client = await createGraphQLClient()
  expect((await client.query({ query: QUERY })).data).toEqual(ADA.data)
  await client.clearStore()
})

it('queries interrupted by a reset of the cache are refetched, and no error is shown for the interruption', async () => {
  const client = await createGraphQLClient()
  const failures: string[] = []
  const observable = client.watchQuery({ query: QUERY })
  observable.subscribe(({ error }) => error && failures.push(error.message))
  await client.resetStore()
  expect(observable.getCurrentResult().data).toEqual(ADA.data)
  expect(failures).toEqual([])

  server.mockImplementation(() => json({ errors: [{ message: 'This group is private.' }] }))
  await client.resetStore()
  expect(failures).toEqual(['This group is private.'])
})

// @vitest-environment happy-dom
import { ApolloClient, ApolloLink, gql, InMemoryCache, Observable, type TypedDocumentNode } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PagedList, usePagedList } from './PagedList'

interface Feed {
  feed: { cursor: string; hasMore: boolean; results: string[] } | null
}
const FEED: TypedDocumentNode<Feed, { cursor?: string }> =
  gql`query Feed($cursor: String) { feed(cursor: $cursor) { cursor hasMore results } }`

let scrollToEnd: () => void
vi.stubGlobal(
  'IntersectionObserver',
  class {
    disconnect() {}
    observe() {}
    constructor(callback: (entries: unknown[]) => void) {
      scrollToEnd = () => act(() => callback([{ isIntersecting: true }]))
    }
  },
)

/** The server's next results. */
let responses: (Feed['feed'] | Error)[]

function Posts({ skip }: { skip?: boolean }) {
  const list = usePagedList({ query: FEED, variables: {}, skip, getPage: ({ feed }) => feed })
  return (
    <PagedList list={list} empty={{ declaration: 'No posts yet' }} skeleton="Loading">
      {(posts) => <p>{posts.join(' ')}</p>}
    </PagedList>
  )
}

function open(props = {}) {
  const link = new ApolloLink(
    () =>
      new Observable((observer) => {
        setTimeout(() => {
          const feed = responses.shift()
          if (feed instanceof Error) return observer.error(feed)
          observer.next({ data: { feed } })
          observer.complete()
        })
      }),
  )
  const merge = (cached: Feed['feed'], next: Feed['feed']) => next && { ...next, results: [...(cached?.results ?? []), ...next.results] }
  const cache = new InMemoryCache({ typePolicies: { Query: { fields: { feed: { keyArgs: false, merge } } } } })
  render(
    <ApolloProvider client={new ApolloClient({ cache, link })}>
      <Posts {...props} />
    </ApolloProvider>,
  )
}
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const advance = () => act(() => vi.advanceTimersByTimeAsync(10))
/** Without the notice that only appears in print. */
const text = () => document.body.textContent.replace(/There is more\..*printed\./, '')
const page = (cursor: string, hasMore = false) => ({ cursor, hasMore, results: [cursor] })

it('a list loads its next page on scroll, and the user can retry a page that failed', async () => {
  responses = [page('one', true), new Error('offline'), page('two')]
  open()
  expect(text()).toBe('Loading')
  await advance()
  expect(text()).toBe('one')
  scrollToEnd()
  await advance()
  expect(text()).toMatch(/^one.*Try again$/)
  fireEvent.click(screen.getByText('Try again'))
  await advance()
  expect(text()).toBe('one two')
})

it('a list that failed to load is loaded again when the network is back', async () => {
  responses = [new Error('offline'), page('one')]
  open()
  await advance()
  expect(text()).toMatch(/Try again$/)
  act(() => void window.dispatchEvent(new Event('online')))
  await advance()
  expect(text()).toBe('one')
})

it('a list is shown as empty only after the server has returned an empty result', async () => {
  responses = [{ cursor: '', hasMore: false, results: [] }]
  open()
  await advance()
  expect(text()).toBe('No posts yet')
  cleanup()
  open({ skip: true })
  await advance()
  expect(text()).toBe('Loading')
  cleanup()
  responses = [null]
  open()
  await advance()
  expect(text()).toMatch(/Try again$/)
})

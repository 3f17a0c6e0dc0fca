// @vitest-environment happy-dom
import { ApolloClient, ApolloLink, gql, InMemoryCache, Observable, type TypedDocumentNode } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useInfiniteScrollQuery } from './useInfiniteScrollQuery'

interface Feed {
  feed: { cursor: string; hasMore: boolean; results: string[] }
}
const FEED: TypedDocumentNode<Feed, { cursor?: string }> =
  gql`query Feed($cursor: String) { feed(cursor: $cursor) { cursor hasMore results } }`

let scroll: (isIntersecting: boolean) => void
vi.stubGlobal(
  'IntersectionObserver',
  class {
    disconnect() {}
    observe() {}
    constructor(callback: (entries: unknown[]) => void) {
      scroll = (isIntersecting) => act(() => callback([{ isIntersecting }]))
    }
  },
)

/** Opens a list of five pages; the page with the cursor `broken` fails to load. */
function open(broken?: string) {
  const requested: string[] = []
  const link = new ApolloLink(({ variables: { cursor = '0' } }) => {
    requested.push(cursor)
    return new Observable((observer) => {
      const next = Number(cursor) + 1
      if (cursor === broken) return void setTimeout(() => observer.error(new Error('offline')))
      setTimeout(() => {
        observer.next({ data: { feed: { cursor: String(next), hasMore: next < 5, results: [cursor] } } })
        observer.complete()
      })
    })
  })
  const merge = (stored: Feed['feed'] | undefined, incoming: Feed['feed']) => ({
    ...incoming,
    results: [...(stored?.results ?? []), ...incoming.results],
  })
  const cache = new InMemoryCache({ typePolicies: { Query: { fields: { feed: { keyArgs: false, merge } } } } })
  const client = new ApolloClient({ cache, link })
  const { result } = renderHook(() => useInfiniteScrollQuery({ query: { query: FEED } }), {
    wrapper: ({ children }) => <ApolloProvider client={client}>{children}</ApolloProvider>,
  })
  act(() => result.current.setRef(document.createElement('div')))
  return { requested, shown: () => result.current.queryResult.data?.feed?.results?.join('') }
}

it('a list loads further pages while its end is on screen', async () => {
  const { requested, shown } = open()
  await waitFor(() => expect(shown()).toBe('0'))
  expect(requested).toEqual(['0'])
  scroll(true)
  await waitFor(() => expect(shown()).toBe('01234'))
  expect(requested).toEqual(['0', '1', '2', '3', '4'])
})

it('if a page of a list fails to load, it is only requested again when the user scrolls', async () => {
  const { requested } = open('1')
  scroll(true)
  await waitFor(() => expect(requested).toEqual(['0', '1']))
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)))
  expect(requested).toEqual(['0', '1'])
  scroll(false)
  scroll(true)
  await waitFor(() => expect(requested).toEqual(['0', '1', '1']))
  // The end of a short list stays on screen while scrolling.
  const scrollOn = () => {
    for (let times = 0; times < 9; times++) act(() => document.dispatchEvent(new Event('scroll')))
    expect(requested).toEqual(['0', '1', '1', '1'])
  }
  await waitFor(scrollOn, { timeout: 3000 })
})

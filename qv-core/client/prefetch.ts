import { getSessionToken, onLoginChange } from './sessionToken'

// Prefetches the queries with which a page starts. They are remembered from the last visit; the host page (index.html) sends them while the
// client's code is still loading, and the results wait here.

interface StoredRequest {
  url: string
  headers: Record<string, string>
  body: string
}

declare global {
  interface Window {
    prefetched?: { body: string; authorization: string; response: Promise<Response> }[]
  }
}

const KEY = 'asked-first'
const MAX_REQUESTS = 5
const MAX_PAGES = 10
/** How long a page may take to start, in ms. After that, queries aren't remembered, and prefetched results are too old to use. */
const MAX_START_TIME = 15_000

const page = globalThis.location?.pathname
const sentRequests: StoredRequest[] = []

// One user's queries must not be sent with another user's token.
onLoginChange(() => localStorage.removeItem(KEY))

function remember(request: StoredRequest) {
  // The full query text is only sent to a server that doesn't know its hash yet.
  if (getSessionToken() === null || sentRequests.length === MAX_REQUESTS || request.body.includes('"query":')) return
  if (!sentRequests.some(({ body }) => body === request.body)) sentRequests.push(request)
  try {
    const others = Object.entries(JSON.parse(localStorage.getItem(KEY) ?? '{}')).filter(([path]) => path !== page)
    localStorage.setItem(KEY, JSON.stringify(Object.fromEntries([...others.slice(1 - MAX_PAGES), [page, sentRequests]])))
  } catch {
    // Local storage is full: the next visit won't prefetch these queries.
  }
}

/** Fetch function for queries: uses the prefetched response if there is one. */
export const fetchPrefetched: typeof fetch = async (url, options) => {
  if (performance.now() > MAX_START_TIME) return fetch(url, options)
  const { authorization, ...headers } = Object.fromEntries(new Headers(options?.headers))
  const body = String(options?.body)
  remember({ url: String(url), headers, body })
  const index = window.prefetched?.findIndex((request) => request.body === body && request.authorization === authorization) ?? -1
  const [prefetched] = index < 0 ? [] : window.prefetched!.splice(index, 1)
  const response = await prefetched?.response.catch(() => undefined)
  return response?.ok ? response : fetch(url, options)
}

/** Fetch function for mutations: drops prefetched responses, which may be outdated afterwards. */
export const fetchWithoutPrefetch: typeof fetch = (url, options) => {
  window.prefetched = undefined
  return fetch(url, options)
}

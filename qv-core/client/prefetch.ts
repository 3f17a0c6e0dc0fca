import { getSessionToken, onLoginChange } from './sessionToken'

// What a page asks first is known from the last time it was opened. The host page (index.html) asks for it again while the
// code is still on its way, and the answers wait here.

interface StoredRequest {
  url: string
  headers: Record<string, string>
  body: string
}

declare global {
  interface Window {
    prefetched?: { body: string; authorization: string; answer: Promise<Response> }[]
  }
}

const KEY = 'asked-first'
const MAX_REQUESTS = 5
const MAX_PAGES = 10
/** Longer no page takes to start, and later the answers would be old. */
const MAX_START_TIME = 15_000

const page = globalThis.location?.pathname
const sentRequests: StoredRequest[] = []

// Nobody's questions are asked in another's name.
onLoginChange(() => localStorage.removeItem(KEY))

function remember(question: StoredRequest) {
  // The whole text of a document is only sent to a server that doesn't know it yet.
  if (getSessionToken() === null || sentRequests.length === MAX_REQUESTS || question.body.includes('"query":')) return
  if (!sentRequests.some(({ body }) => body === question.body)) sentRequests.push(question)
  try {
    const others = Object.entries(JSON.parse(localStorage.getItem(KEY) ?? '{}')).filter(([path]) => path !== page)
    localStorage.setItem(KEY, JSON.stringify(Object.fromEntries([...others.slice(1 - MAX_PAGES), [page, sentRequests]])))
  } catch {
    // The browser has no room left: next time these questions are asked as any others.
  }
}

/** For questions: takes the answer that is on its way already. */
export const fetchPrefetched: typeof fetch = async (url, options) => {
  if (performance.now() > MAX_START_TIME) return fetch(url, options)
  const { authorization, ...headers } = Object.fromEntries(new Headers(options?.headers))
  const body = String(options?.body)
  remember({ url: String(url), headers, body })
  const index = window.prefetched?.findIndex((each) => each.body === body && each.authorization === authorization) ?? -1
  const [ahead] = index < 0 ? [] : window.prefetched!.splice(index, 1)
  const answer = await ahead?.answer.catch(() => undefined)
  return answer?.ok ? answer : fetch(url, options)
}

/** For changes: what was asked before one may be wrong after it. */
export const fetchWithoutPrefetch: typeof fetch = (url, options) => {
  window.prefetched = undefined
  return fetch(url, options)
}

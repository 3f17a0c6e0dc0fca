import { getSessionToken, onLoginChange } from './sessionToken'

// What a page asks first is known from the last time it was opened. The host page (index.html) asks for it again while the
// code is still on its way, and the answers wait here.

interface Question {
  url: string
  headers: Record<string, string>
  body: string
}

declare global {
  interface Window {
    askedAhead?: { body: string; authorization: string; answer: Promise<Response> }[]
  }
}

const KEY = 'asked-first'
const MOST_QUESTIONS = 5
const MOST_PAGES = 10
/** Longer no page takes to start, and later the answers would be old. */
const START = 15_000

const page = globalThis.location?.pathname
const asked: Question[] = []

// Nobody's questions are asked in another's name.
onLoginChange(() => localStorage.removeItem(KEY))

function remember(question: Question) {
  // The whole text of a document is only sent to a server that doesn't know it yet.
  if (getSessionToken() === null || asked.length === MOST_QUESTIONS || question.body.includes('"query":')) return
  if (!asked.some(({ body }) => body === question.body)) asked.push(question)
  try {
    const others = Object.entries(JSON.parse(localStorage.getItem(KEY) ?? '{}')).filter(([path]) => path !== page)
    localStorage.setItem(KEY, JSON.stringify(Object.fromEntries([...others.slice(1 - MOST_PAGES), [page, asked]])))
  } catch {
    // The browser has no room left: next time these questions are asked as any others.
  }
}

/** For questions: takes the answer that is on its way already. */
export const fetchAhead: typeof fetch = async (url, options) => {
  if (performance.now() > START) return fetch(url, options)
  const { authorization, ...headers } = Object.fromEntries(new Headers(options?.headers))
  const body = String(options?.body)
  remember({ url: String(url), headers, body })
  const index = window.askedAhead?.findIndex((each) => each.body === body && each.authorization === authorization) ?? -1
  const [ahead] = index < 0 ? [] : window.askedAhead!.splice(index, 1)
  const answer = await ahead?.answer.catch(() => undefined)
  return answer?.ok ? answer : fetch(url, options)
}

/** For changes: what was asked before one may be wrong after it. */
export const fetchAnew: typeof fetch = (url, options) => {
  window.askedAhead = undefined
  return fetch(url, options)
}

import { type Cache, type InMemoryCache, makeVar } from '@apollo/client'
import { cacheSlot } from '@apollo/client/cache'
import { equal } from '@wry/equality'
import { isElsewhere } from 'qv-core/services/files/ownFiles'
import { whenQuiet } from 'qv-core/utilities/timers'

/** By then the page is drawn. */
const DRAWN = 1500

/** These lists mix what comes with what was there: an answer alone doesn't say what they show. */
const MIXED = ['getRandomEngagementCardSampling', 'newsFeed', 'childrenFromCard']

/** Whatever changes the store, or reads it to do so. */
const CHANGES = ['read', 'modify', 'evict', 'recordOptimisticTransaction', 'reset'] as const

type Question = Pick<Cache.DiffOptions, 'query' | 'variables'>

const hashOf = ({ query }: Question) => `${(query as { hash?: string }).hash} `
const nameOf = (question: Question) => hashOf(question) + JSON.stringify(question.variables ?? {})

const answers = new Map<string, { result: object; question?: Question }>()

/** Whether the answer has come before the page: then it is as fresh as one from the network. */
export const isAnsweredEarly = (query: object) => [...answers.keys()].some((name) => name.startsWith(hashOf({ query } as never)))

/**
 * The answers that are here before the page, or that come right after a login, are shown as they came. To store them and to
 * read them back takes a slow phone as long as to draw the page: that waits until the page is drawn, or until something is to
 * change.
 */
export function showEarlyAnswers(cache: InMemoryCache, isAfterLogin = false) {
  /** Whoever was shown an early answer looks again when this changes. */
  const storedAt = makeVar(0)
  /** An answer that comes after a change, or to a page that is drawn, goes the usual way. */
  let isOver = false

  async function take({ body, answer }: NonNullable<Window['askedAhead']>[number]) {
    const { data, errors } = await (await answer).clone().json()
    if (isOver || !data || errors || MIXED.some((field) => field in data)) return
    const { variables, extensions } = JSON.parse(body)
    answers.set(nameOf({ query: { hash: extensions.persistedQuery.sha256Hash } as never, variables }), { result: data })
  }
  // Whoever logs in may be somebody else; and on a page from elsewhere the addresses of files are made whole on their way in.
  const asked = isAfterLogin || isElsewhere() ? [] : (window.askedAhead ?? [])
  for (const question of asked) take(question).catch(() => undefined)

  const diff = cache.diff.bind(cache)
  cache.diff = ((options: Cache.DiffOptions) => {
    const answer = answers.size > 0 && answers.get(nameOf(options))
    if (!answer) return diff(options)
    answer.question = { query: options.query, variables: options.variables }
    cacheSlot.withValue(cache, storedAt)
    return { complete: true, result: answer.result }
  }) as never

  const write = cache.write.bind(cache)
  cache.write = (options) => {
    if (equal(answers.get(nameOf(options))?.result, options.result)) return undefined
    // A further page goes on from the first.
    const goesOn = [...answers.keys()].some((name) => name.startsWith(hashOf(options)))
    // After a login nothing is stored with which an answer could mix.
    if (isAfterLogin && !isOver && !goesOn && options.dataId === 'ROOT_QUERY') {
      const { query, variables } = options
      answers.set(nameOf(options), { result: options.result as object, question: { query, variables } })
      return undefined
    }
    if (goesOn || options.dataId !== 'ROOT_QUERY') storeAll()
    return write(options)
  }

  function store(name: string) {
    const { question, result } = answers.get(name)!
    answers.delete(name)
    if (question) write({ ...question, result, dataId: 'ROOT_QUERY' })
    storedAt(storedAt() + 1)
  }
  function storeAll() {
    isOver = true
    for (const name of answers.keys()) store(name)
  }

  for (const name of CHANGES) {
    const change = cache[name].bind(cache) as (...options: unknown[]) => unknown
    const changeAfterwards = (...options: unknown[]) => {
      storeAll()
      return change(...options)
    }
    Object.assign(cache, { [name]: changeAfterwards })
  }

  /** One at a time, so that nobody who scrolls notices. */
  const storeNext = () =>
    whenQuiet(() => {
      const [name] = answers.keys()
      if (name === undefined) return
      store(name)
      storeNext()
    })
  setTimeout(() => {
    isOver = true
    storeNext()
  }, DRAWN)
}

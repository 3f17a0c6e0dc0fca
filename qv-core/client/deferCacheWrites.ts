import { type Cache, type InMemoryCache, makeVar } from '@apollo/client'
import { cacheSlot } from '@apollo/client/cache'
import { equal } from '@wry/equality'
import { isOtherOrigin } from 'qv-core/services/files/ownFiles'
import { whenIdle } from 'qv-core/utilities/timers'

/** By then the page is drawn. */
const DRAW_TIME = 1500

/** These lists mix what comes with what was there: an answer alone doesn't say what they show. */
const MERGED_FIELDS = ['getRandomEngagementCardSampling', 'newsFeed', 'childrenFromCard']

/** Whatever changes the store, or reads it to do so. */
const CACHE_ACCESS = ['read', 'modify', 'evict', 'recordOptimisticTransaction', 'reset'] as const

type QueryKey = Pick<Cache.DiffOptions, 'query' | 'variables'>

const hashOf = ({ query }: QueryKey) => `${(query as { hash?: string }).hash} `
const nameOf = (question: QueryKey) => hashOf(question) + JSON.stringify(question.variables ?? {})

const earlyResults = new Map<string, { result: object; question?: QueryKey }>()

/** Whether the answer has come before the page: then it is as fresh as one from the network. */
export const hasEarlyResult = (query: object) => [...earlyResults.keys()].some((name) => name.startsWith(hashOf({ query } as never)))

/**
 * The answers that are here before the page, or that come right after a login, are shown as they came. To store them and to
 * read them back takes a slow phone as long as to draw the page: that waits until the page is drawn, or until something is to
 * change.
 */
export function deferCacheWrites(cache: InMemoryCache, isAfterLogin = false) {
  /** Whoever was shown an early answer looks again when this changes. */
  const storedAt = makeVar(0)
  /** An answer that comes after a change, or to a page that is drawn, goes the usual way. */
  let isStored = false

  async function take({ body, answer }: NonNullable<Window['prefetched']>[number]) {
    const { data, errors } = await (await answer).clone().json()
    if (isStored || !data || errors || MERGED_FIELDS.some((field) => field in data)) return
    const { variables, extensions } = JSON.parse(body)
    earlyResults.set(nameOf({ query: { hash: extensions.persistedQuery.sha256Hash } as never, variables }), { result: data })
  }
  // Whoever logs in may be somebody else; and on a page from elsewhere the addresses of files are made whole on their way in.
  const asked = isAfterLogin || isOtherOrigin() ? [] : (window.prefetched ?? [])
  for (const question of asked) take(question).catch(() => undefined)

  const diff = cache.diff.bind(cache)
  cache.diff = ((options: Cache.DiffOptions) => {
    const answer = earlyResults.size > 0 && earlyResults.get(nameOf(options))
    if (!answer) return diff(options)
    answer.question = { query: options.query, variables: options.variables }
    cacheSlot.withValue(cache, storedAt)
    return { complete: true, result: answer.result }
  }) as never

  const write = cache.write.bind(cache)
  cache.write = (options) => {
    if (equal(earlyResults.get(nameOf(options))?.result, options.result)) return undefined
    // A further page goes on from the first.
    const goesOn = [...earlyResults.keys()].some((name) => name.startsWith(hashOf(options)))
    // After a login nothing is stored with which an answer could mix.
    if (isAfterLogin && !isStored && !goesOn && options.dataId === 'ROOT_QUERY') {
      const { query, variables } = options
      earlyResults.set(nameOf(options), { result: options.result as object, question: { query, variables } })
      return undefined
    }
    if (goesOn || options.dataId !== 'ROOT_QUERY') storeAll()
    return write(options)
  }

  function store(name: string) {
    const { question, result } = earlyResults.get(name)!
    earlyResults.delete(name)
    if (question) write({ ...question, result, dataId: 'ROOT_QUERY' })
    storedAt(storedAt() + 1)
  }
  function storeAll() {
    isStored = true
    for (const name of earlyResults.keys()) store(name)
  }

  for (const name of CACHE_ACCESS) {
    const change = cache[name].bind(cache) as (...options: unknown[]) => unknown
    const changeAfterwards = (...options: unknown[]) => {
      storeAll()
      return change(...options)
    }
    Object.assign(cache, { [name]: changeAfterwards })
  }

  /** One at a time, so that nobody who scrolls notices. */
  const storeNext = () =>
    whenIdle(() => {
      const [name] = earlyResults.keys()
      if (name === undefined) return
      store(name)
      storeNext()
    })
  setTimeout(() => {
    isStored = true
    storeNext()
  }, DRAW_TIME)
}

import { type Cache, type InMemoryCache, makeVar } from '@apollo/client'
import { cacheSlot } from '@apollo/client/cache'
import { equal } from '@wry/equality'
import { isOtherOrigin } from 'qv-core/services/files/ownFiles'
import { whenIdle } from 'qv-core/utilities/timers'

/** The page has usually rendered by then, in ms. */
const DRAW_TIME = 1500

/** The merge functions of these fields combine the result with the cached list, so the result alone can't be shown. */
const MERGED_FIELDS = ['getRandomEngagementCardSampling', 'newsFeed', 'childrenFromCard']

/** Cache methods that change the store or depend on its content. */
const CACHE_ACCESS = ['read', 'modify', 'evict', 'recordOptimisticTransaction', 'reset'] as const

type QueryKey = Pick<Cache.DiffOptions, 'query' | 'variables'>

const hashOf = ({ query }: QueryKey) => `${(query as { hash?: string }).hash} `
const nameOf = (question: QueryKey) => hashOf(question) + JSON.stringify(question.variables ?? {})

const earlyResults = new Map<string, { result: object; question?: QueryKey }>()

/** Whether a prefetched result is available: it is as fresh as one from the network. */
export const hasEarlyResult = (query: object) => [...earlyResults.keys()].some((name) => name.startsWith(hashOf({ query } as never)))

/**
 * Shows results that were prefetched, or that arrive right after a login, without writing them to the cache first. On a slow phone,
 * normalizing them and reading them back takes as long as rendering the page. They are written once the page has rendered, or as soon as
 * something else needs the cache.
 */
export function deferCacheWrites(cache: InMemoryCache, isAfterLogin = false) {
  /** Readers of early results depend on this variable, so that they read again once the results are stored. */
  const storedAt = makeVar(0)
  /** From now on results are written to the cache as usual. */
  let isStored = false

  async function take({ body, answer }: NonNullable<Window['prefetched']>[number]) {
    const { data, errors } = await (await answer).clone().json()
    if (isStored || !data || errors || MERGED_FIELDS.some((field) => field in data)) return
    const { variables, extensions } = JSON.parse(body)
    earlyResults.set(nameOf({ query: { hash: extensions.persistedQuery.sha256Hash } as never, variables }), { result: data })
  }
  // After a login the user may be another one. On a page from another origin, file URLs have to be made absolute by the link chain.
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
    // A further page of a list needs the first one in the cache.
    const goesOn = [...earlyResults.keys()].some((name) => name.startsWith(hashOf(options)))
    // Right after a login the cache is empty, so there is nothing the result could be merged with.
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

  /** One result per idle period, so that scrolling stays smooth. */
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

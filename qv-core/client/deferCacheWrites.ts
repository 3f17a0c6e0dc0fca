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
const keyOf = (query: QueryKey) => hashOf(query) + JSON.stringify(query.variables ?? {})

const deferredResults = new Map<string, { result: object; query?: QueryKey }>()

/** Whether a prefetched result is available: it is as fresh as one from the network. */
export const hasPrefetchedResult = (query: object) => [...deferredResults.keys()].some((key) => key.startsWith(hashOf({ query } as never)))

/**
 * Shows results that were prefetched, or that arrive right after a login, without writing them to the cache first. On a slow phone,
 * normalizing them and reading them back takes as long as rendering the page. They are written once the page has rendered, or as soon as
 * something else needs the cache.
 *
 * This replaces methods of Apollo's cache and uses its `cacheSlot`: run the tests in `qv-core/client` after every update of
 * `@apollo/client`.
 */
export function deferCacheWrites(cache: InMemoryCache, isAfterLogin = false) {
  /** Readers of deferred results depend on this variable, so that they read again once the results are stored. */
  const storedAt = makeVar(0)
  /** Whether storing the deferred results has begun. From then on, new results are written to the cache as usual. */
  let isStored = false

  async function addResult({ body, response }: NonNullable<Window['prefetched']>[number]) {
    const { data, errors } = await (await response).clone().json()
    if (isStored || !data || errors || MERGED_FIELDS.some((field) => field in data)) return
    const { variables, extensions } = JSON.parse(body)
    deferredResults.set(keyOf({ query: { hash: extensions.persistedQuery.sha256Hash } as never, variables }), { result: data })
  }
  // Prefetched results bypass the link chain. They can't be used after a login, because they may belong to another user, nor on a page
  // from another origin, where a link makes the URLs of files absolute.
  const prefetched = isAfterLogin || isOtherOrigin() ? [] : (window.prefetched ?? [])
  for (const request of prefetched) addResult(request).catch(() => undefined)

  const diff = cache.diff.bind(cache)
  cache.diff = ((options: Cache.DiffOptions) => {
    const deferred = deferredResults.size > 0 && deferredResults.get(keyOf(options))
    if (!deferred) return diff(options)
    deferred.query = { query: options.query, variables: options.variables }
    cacheSlot.withValue(cache, storedAt)
    return { complete: true, result: deferred.result }
  }) as never

  const write = cache.write.bind(cache)
  cache.write = (options) => {
    if (equal(deferredResults.get(keyOf(options))?.result, options.result)) return undefined
    // A further page of a list needs the first one in the cache.
    const isFurtherPage = [...deferredResults.keys()].some((key) => key.startsWith(hashOf(options)))
    // Right after a login the cache is empty, so there is nothing the result could be merged with.
    if (isAfterLogin && !isStored && !isFurtherPage && options.dataId === 'ROOT_QUERY') {
      const { query, variables } = options
      deferredResults.set(keyOf(options), { result: options.result as object, query: { query, variables } })
      return undefined
    }
    if (isFurtherPage || options.dataId !== 'ROOT_QUERY') storeAll()
    return write(options)
  }

  function store(key: string) {
    const { query, result } = deferredResults.get(key)!
    deferredResults.delete(key)
    if (query) write({ ...query, result, dataId: 'ROOT_QUERY' })
    storedAt(storedAt() + 1)
  }
  function storeAll() {
    isStored = true
    for (const key of deferredResults.keys()) store(key)
  }

  for (const name of CACHE_ACCESS) {
    const method = cache[name].bind(cache) as (...options: unknown[]) => unknown
    const storeFirst = (...options: unknown[]) => {
      storeAll()
      return method(...options)
    }
    Object.assign(cache, { [name]: storeFirst })
  }

  /** One result per idle period, so that scrolling stays smooth. */
  const storeNext = () =>
    whenIdle(() => {
      const [key] = deferredResults.keys()
      if (key === undefined) return
      store(key)
      storeNext()
    })
  setTimeout(() => {
    isStored = true
    storeNext()
  }, DRAW_TIME)
}

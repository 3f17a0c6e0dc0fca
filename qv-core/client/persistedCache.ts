import { type Cache, InMemoryCache, isReference } from '@apollo/client'
import { equal } from '@wry/equality'
import { del, get, set } from 'idb-keyval'
import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { POSSIBLE_TYPES } from './possibleTypes'
import { dataIdFromObject, TYPE_POLICIES } from './typePolicies'

const log = logger('persistedCache')

/** Increase it when the cache's layout changes. Clients with another version start with an empty cache. */
export const CACHE_SCHEMA_VERSION = '3.0.2'

const VERSION_KEY = 'cache-schema-version'
const SNAPSHOT_KEY = 'cache'
/** In characters. */
const MAX_SNAPSHOT = 2_000_000
const SAVE_DELAY = 1000
/** Records that are serialized in one go, and the pause between two batches in ms. */
const BATCH_SIZE = 50
const BATCH_DELAY = 20

/** Only this many elements of a list are saved, so that the next visit doesn't have to load everything the user scrolled through. */
const MAX_LIST_LENGTH = 25

/** A truncated page loses its cursor, so the next page requested is the first one again. */
function firstPartOf(field: string, value: unknown) {
  if (field.startsWith('getRandomEngagementCardSampling') && Array.isArray(value)) return value.slice(0, MAX_LIST_LENGTH)
  if (!value || typeof value !== 'object' || !('cursor' in value)) return value
  for (const [name, list] of Object.entries(value))
    if (Array.isArray(list) && list.length > MAX_LIST_LENGTH)
      return { ...value, [name]: list.slice(0, MAX_LIST_LENGTH), hasMore: true, cursor: null }
  return value
}

/** In ms. */
const TIMEOUT = 1500

/** In Safari, IndexedDB can stop responding on a page if the previous one was left while it was starting. */
const withTimeout = <Result>(request: Promise<Result>) =>
  Promise.race([
    request,
    sleep(TIMEOUT).then(() => {
      throw new Error("IndexedDB doesn't respond")
    }),
  ])

/** An Apollo cache that is saved to IndexedDB when it hasn't changed for `SAVE_DELAY`: while it grows, the user is probably scrolling. */
class PersistedCache extends InMemoryCache {
  private saving?: ReturnType<typeof setTimeout>
  /** The extracted cache that is being saved. */
  private snapshot?: object

  constructor(private readonly isPersisted: boolean) {
    super({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })
  }

  /**
   * Whether there are no optimistic updates, so that reads return exactly what is stored. This reads private fields of Apollo's cache: run
   * the tests in `qv-core/client` after every update of `@apollo/client`.
   */
  private hasNoOptimisticUpdates() {
    const topLayer = this['optimisticData']
    return 'parent' in topLayer && topLayer.parent === this['data']
  }

  /**
   * Skips results that equal the cached data, as most do: comparing is much cheaper than writing and re-reading everything that depends on
   * it. Further pages are always new, and comparing one would read the whole list.
   */
  override write: InMemoryCache['write'] = (options) => {
    const { query, variables, dataId } = options
    if (dataId === 'ROOT_QUERY' && this.hasNoOptimisticUpdates() && !/cursor":"/i.test(JSON.stringify(variables ?? {}))) {
      const cached = this.diff({ query, variables, optimistic: true, returnPartialData: true })
      if (cached.complete && equal(cached.result, options.result)) return undefined
    }
    return super.write(options)
  }

  /**
   * Apollo reads each result a second time without optimistic updates. While there are none, both reads give the same data, so sharing one
   * saves reading and comparing a long list again for every page.
   */
  override diff: InMemoryCache['diff'] = (options: Cache.DiffOptions) =>
    super.diff(this.hasNoOptimisticUpdates() ? { ...options, optimistic: true } : options) as never

  /** Apollo calls this after every change. */
  protected broadcastWatches(...options: Parameters<InMemoryCache['broadcastWatches']>) {
    super.broadcastWatches(...options)
    this.cancelSave()
    if (this.isPersisted)
      this.saving = setTimeout(() => this.save().catch((error) => log.warn('The cache could not be saved', error)), SAVE_DELAY)
  }

  /** Serializes the records in small batches, so that scrolling stays smooth. */
  private async save() {
    const records = this.extract()
    this.snapshot = records
    /** Records reachable from the truncated lists; all others are dropped. */
    const ids = new Set(['ROOT_QUERY'])
    const truncate = (field: string, value: unknown) => {
      if (isReference(value)) ids.add(value.__ref)
      return firstPartOf(field, value)
    }
    const lines: Blob[] = []
    let [savedCount, length] = [0, 0]
    while (savedCount < ids.size && length <= MAX_SNAPSHOT) {
      const next = [...ids].slice(savedCount, savedCount + BATCH_SIZE)
      const line = `${JSON.stringify(Object.fromEntries(next.map((id) => [id, records[id]])), truncate)}\n`
      lines.push(new Blob([line]))
      savedCount += next.length
      length += line.length
      await sleep(BATCH_DELAY)
      if (this.snapshot !== records) return
    }
    // Too large to save. Keeping the previous snapshot would bring back outdated data.
    await (length > MAX_SNAPSHOT ? del(SNAPSHOT_KEY) : set(SNAPSHOT_KEY, new Blob(lines)))
  }

  async load() {
    const snapshot = await get<Blob | string>(SNAPSHOT_KEY)
    const lines = snapshot ? (await new Response(snapshot).text()).split('\n').filter(Boolean) : []
    if (lines.length > 0) this.restore(Object.assign({}, ...lines.map((line) => JSON.parse(line))))
  }

  private cancelSave() {
    clearTimeout(this.saving)
    this.snapshot = undefined
  }

  async purge() {
    this.cancelSave()
    await withTimeout(del(SNAPSHOT_KEY))
  }
}

const readVersion = () =>
  get<string>(VERSION_KEY).catch((error) => {
    log.error(`Reading ${VERSION_KEY} failed`, error)
    return '-1'
  })

/** Opens the cache of the last visit. Any error results in an empty cache, so that the client always starts. */
export async function openCache(isPersisted: boolean): Promise<PersistedCache> {
  const cache = new PersistedCache(isPersisted)
  // Only pages for logged-in users prefetch, so only they load this code.
  if (window.prefetched) import('./deferCacheWrites').then(({ deferCacheWrites }) => deferCacheWrites(cache))
  try {
    const version = (await withTimeout(readVersion())) ?? null
    if (isPersisted && version === CACHE_SCHEMA_VERSION) {
      await cache.load()
      log.info(`Persisted Cache [${VERSION_KEY}] v${CACHE_SCHEMA_VERSION}: Loaded!`)
    } else {
      await cache.purge()
      log.info(`Persisted Cache [${VERSION_KEY}] NEW v${CACHE_SCHEMA_VERSION}. v${version} Purged!`)
      await set(VERSION_KEY, CACHE_SCHEMA_VERSION)
    }
  } catch (error) {
    log.error('Starting with an empty cache', error)
  }
  return cache
}

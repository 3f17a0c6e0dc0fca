import { type Cache, InMemoryCache, isReference } from '@apollo/client'
import { equal } from '@wry/equality'
import { del, get, set } from 'idb-keyval'
import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { POSSIBLE_TYPES } from './possibleTypes'
import { dataIdFromObject, TYPE_POLICIES } from './typePolicies'

const log = logger('persistedCache')

/** Raise it when the cache's layout changes: every client then starts once with an empty cache. */
export const CACHE_SCHEMA_VERSION = '3.0.2'

const VERSION_KEY = 'cache-schema-version'
const SNAPSHOT_KEY = 'cache'
const MAX_SNAPSHOT = 2_000_000
const SAVE_DELAY = 1000
/** So many records are written down at once, and then nothing for so long. */
const BATCH_SIZE = 50
const BATCH_DELAY = 20

/** So far a list is kept that has grown while somebody read on. The next visit would wait for all of it. */
const MAX_LIST_LENGTH = 25

/** A page that is cut has no place from which it could go on: the next one that is asked for is the first. */
function firstPartOf(field: string, value: unknown) {
  if (field.startsWith('getRandomEngagementCardSampling') && Array.isArray(value)) return value.slice(0, MAX_LIST_LENGTH)
  if (!value || typeof value !== 'object' || !('cursor' in value)) return value
  for (const [name, list] of Object.entries(value))
    if (Array.isArray(list) && list.length > MAX_LIST_LENGTH)
      return { ...value, [name]: list.slice(0, MAX_LIST_LENGTH), hasMore: true, cursor: null }
  return value
}

/** The cache, saved in the browser's database whenever it has rested: while it grows, somebody is scrolling. */
class PersistedCache extends InMemoryCache {
  private saving?: ReturnType<typeof setTimeout>
  /** What is being written down. */
  private latest?: object

  constructor(private readonly isPersisted: boolean) {
    super({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })
  }

  /** No change is shown before it is made: what is read is what is stored. */
  private isCertain() {
    const shown = this['optimisticData']
    return 'parent' in shown && shown.parent === this['data']
  }

  /**
   * Most answers say what the last visit knew. To compare them takes a fraction of writing them and of reading anew all that
   * depends on them. A further page is always news, and to compare it would be to read the whole list.
   */
  override write: InMemoryCache['write'] = (options) => {
    const { query, variables, dataId } = options
    if (dataId === 'ROOT_QUERY' && this.isCertain() && !/cursor":"/i.test(JSON.stringify(variables ?? {}))) {
      const known = this.diff({ query, variables, optimistic: true, returnPartialData: true })
      if (known.complete && equal(known.result, options.result)) return undefined
    }
    return super.write(options)
  }

  /**
   * The library compares each answer with what is stored without the changes that are only hoped for. While there are none,
   * a long list needn't be read and compared once more for every page that comes.
   */
  override diff: InMemoryCache['diff'] = (options: Cache.DiffOptions) =>
    super.diff(this.isCertain() ? { ...options, optimistic: true } : options) as never

  /** The library calls this after every change. */
  protected broadcastWatches(...options: Parameters<InMemoryCache['broadcastWatches']>) {
    super.broadcastWatches(...options)
    this.forgetSave()
    if (this.isPersisted)
      this.saving = setTimeout(() => this.save().catch((error) => log.warn('The cache could not be saved', error)), SAVE_DELAY)
  }

  /** Written down a few records at a time, so that nobody who scrolls meanwhile notices. */
  private async save() {
    const records = this.extract()
    this.latest = records
    /** What the lists' beginnings lead to; the rest isn't kept. */
    const ids = new Set(['ROOT_QUERY'])
    const keep = (field: string, value: unknown) => {
      if (isReference(value)) ids.add(value.__ref)
      return firstPartOf(field, value)
    }
    const lines: Blob[] = []
    let [done, length] = [0, 0]
    while (done < ids.size && length <= MAX_SNAPSHOT) {
      const next = [...ids].slice(done, done + BATCH_SIZE)
      const line = `${JSON.stringify(Object.fromEntries(next.map((id) => [id, records[id]])), keep)}\n`
      lines.push(new Blob([line]))
      done += next.length
      length += line.length
      await sleep(BATCH_DELAY)
      if (this.latest !== records) return
    }
    // An older snapshot would bring back what has changed since.
    await (length > MAX_SNAPSHOT ? del(SNAPSHOT_KEY) : set(SNAPSHOT_KEY, new Blob(lines)))
  }

  async load() {
    const snapshot = await get<Blob | string>(SNAPSHOT_KEY)
    const lines = snapshot ? (await new Response(snapshot).text()).split('\n').filter(Boolean) : []
    if (lines.length > 0) this.restore(Object.assign({}, ...lines.map((line) => JSON.parse(line))))
  }

  private forgetSave() {
    clearTimeout(this.saving)
    this.latest = undefined
  }

  async purge() {
    this.forgetSave()
    await del(SNAPSHOT_KEY)
  }
}

const readVersion = () =>
  get<string>(VERSION_KEY).catch((error) => {
    log.error(`Reading ${VERSION_KEY} failed`, error)
    return '-1'
  })

/** The cache as the last visit left it, or an empty one: nothing that goes wrong here stops the client. */
export async function openCache(isPersisted: boolean): Promise<PersistedCache> {
  const cache = new PersistedCache(isPersisted)
  // The code comes with that of members' pages, and only those ask ahead.
  if (window.prefetched) import('./deferCacheWrites').then(({ deferCacheWrites }) => deferCacheWrites(cache))
  try {
    const version = (await readVersion()) ?? null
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

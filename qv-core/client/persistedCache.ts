import { InMemoryCache } from '@apollo/client'
import { equal } from '@wry/equality'
import { del, get, set } from 'idb-keyval'
import { logger } from 'qv-core/services/logger'
import { whenQuiet } from 'qv-core/utilities/timers'
import { POSSIBLE_TYPES } from './possibleTypes'
import { dataIdFromObject, TYPE_POLICIES } from './typePolicies'

const log = logger('persistedCache')

/** Raise it when the cache's layout changes: every client then starts once with an empty cache. */
export const CACHE_SCHEMA_VERSION = '3.0.2'

const VERSION_KEY = 'cache-schema-version'
const SNAPSHOT_KEY = 'cache'
const MAX_SNAPSHOT = 2_000_000
const SAVE_DELAY = 1000

/** The cache, saved in the browser's database as it changes. */
class PersistedCache extends InMemoryCache {
  /** While a save is to come. */
  private stopSaving?: () => void

  constructor(private readonly isPersisted: boolean) {
    super({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })
  }

  /** The library calls this after every change. */
  protected broadcastWatches(...options: Parameters<InMemoryCache['broadcastWatches']>) {
    super.broadcastWatches(...options)
    if (!this.isPersisted || this.stopSaving) return
    const timer = setTimeout(() => {
      this.stopSaving = whenQuiet(() => this.save())
    }, SAVE_DELAY)
    this.stopSaving = () => clearTimeout(timer)
  }

  /**
   * Most answers say what the last visit knew. To compare them takes a fraction of writing them and of reading anew all that
   * depends on them. While a change is shown before it is made, what is read isn't what is stored.
   */
  override write: InMemoryCache['write'] = (options) => {
    const { query, variables, dataId } = options
    const stored = this['optimisticData']
    if (dataId === 'ROOT_QUERY' && 'parent' in stored && stored.parent === this['data']) {
      const known = this.diff({ query, variables, optimistic: true, returnPartialData: true })
      if (known.complete && equal(known.result, options.result)) return undefined
    }
    return super.write(options)
  }

  private save() {
    this.stopSaving = undefined
    const snapshot = JSON.stringify(this.extract())
    // An older snapshot would bring back what has changed since.
    const saved = snapshot.length > MAX_SNAPSHOT ? del(SNAPSHOT_KEY) : set(SNAPSHOT_KEY, snapshot)
    saved.catch((error) => log.warn('The cache could not be saved', error))
  }

  async load() {
    const snapshot = await get<string>(SNAPSHOT_KEY)
    if (snapshot) this.restore(JSON.parse(snapshot))
  }

  async purge() {
    this.stopSaving?.()
    this.stopSaving = undefined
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

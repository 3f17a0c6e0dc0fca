import { type FieldFunctionOptions, type FieldPolicy, isReference } from '@apollo/client'
import { cacheListSorter } from './cacheListSorter'

// How a list or page that arrives is combined with the one that the cache holds.

type List = readonly unknown[]
type Page = Record<string, unknown>

/** Two entries with one identity are the same. An entry without a record of its own is known by what it holds. */
const identity = (entry: unknown) => (isReference(entry) ? entry.__ref : JSON.stringify(entry))

function withoutKnown(list: List, known: List): List {
  const identities = new Set(known.map(identity))
  return list.filter((entry) => !identities.has(identity(entry)))
}

export const appendUnique = (stored: List = [], incoming: List = []): List => [...stored, ...withoutKnown(incoming, stored)]

export const replaceWithIncoming = <Value>(_stored: unknown, incoming: Value): Value => incoming

/** A few new entries between as many old ones, then the rest of what came. */
export function interleave(stored: List = [], incoming: List = [], count = 3): List {
  const fresh = withoutKnown(incoming, stored)
  const pairs = Math.min(count, stored.length, fresh.length)
  const mixed = fresh.slice(0, pairs).flatMap((entry, index) => [entry, stored[index]])
  return appendUnique([...mixed, ...fresh.slice(pairs)], incoming)
}

/** A sample that was asked for with the cards already seen goes on; any other starts afresh. */
export const samplingPolicy = (keyArgs: string[]): FieldPolicy => ({
  keyArgs,
  merge: (stored: List | undefined, incoming: List | undefined, { args }) =>
    args?.cardBlacklist ? appendUnique(stored, incoming) : interleave(stored, incoming),
})

interface PageOptions {
  /** The member that holds the list. */
  list?: string
  /** The type name whose sorter orders the list after a page was appended. */
  sortedAs?: string
  /** The argument that names the order, or true when there is only one. */
  sort?: string | true
}

/** A page asked for with a cursor goes behind what is there; one without starts the list again. */
function mergePages(
  stored: Page | null | undefined,
  incoming: Page | null | undefined,
  cursor: unknown,
  { list = 'results', sortedAs, sort }: PageOptions,
  { args, readField }: FieldFunctionOptions,
) {
  if (!cursor || !incoming) return incoming
  const entries = appendUnique((stored?.[list] as List) ?? [], (incoming[list] as List) ?? [])
  const sortType = typeof sort === 'string' ? args?.[sort] : sort
  return {
    ...stored,
    ...incoming,
    [list]: sortedAs && sortType ? cacheListSorter.sortList(entries, sortedAs, sortType, readField) : entries,
  }
}

/** Without key arguments one list is kept whatever was asked for. */
export const cursorPolicy = (keyArgs: string[], options: PageOptions = {}): FieldPolicy => ({
  keyArgs: keyArgs.length > 0 && keyArgs,
  merge: (stored, incoming, field) => mergePages(stored, incoming, field.args?.cursor, options, field),
})

/** The same for a field that takes one `input`, cursor included, and whose pages are a member of the answer. */
export const inputCursorPolicy = (keyArgs: string[], member: string, options: PageOptions = {}): FieldPolicy => ({
  keyArgs: ['input', keyArgs],
  merge: (stored, incoming, field) =>
    incoming && {
      ...stored,
      ...incoming,
      [member]: mergePages(stored?.[member], incoming[member], field.args?.input?.cursor, options, field),
    },
})

import { type FieldFunctionOptions, type FieldPolicy, isReference } from '@apollo/client'
import { cacheListSorter } from './cacheListSorter'

// Merge functions that combine an incoming list or page with the cached one.

type List = readonly unknown[]
type Page = Record<string, unknown>

/** Entries that aren't normalized, and so have no reference, are compared by their content. */
const identity = (entry: unknown) => (isReference(entry) ? entry.__ref : JSON.stringify(entry))

function withoutDuplicates(list: List, existing: List): List {
  const identities = new Set(existing.map(identity))
  return list.filter((entry) => !identities.has(identity(entry)))
}

export const appendUnique = (stored: List = [], incoming: List = []): List => [...stored, ...withoutDuplicates(incoming, stored)]

export const replaceWithIncoming = <Value>(_stored: unknown, incoming: Value): Value => incoming

/**
 * Alternates up to `count` new entries with as many stored ones, then appends the rest of the incoming list. Other stored entries are
 * dropped.
 */
export function interleave(stored: List = [], incoming: List = [], count = 3): List {
  const added = withoutDuplicates(incoming, stored)
  const pairs = Math.min(count, stored.length, added.length)
  const mixed = added.slice(0, pairs).flatMap((entry, index) => [entry, stored[index]])
  return appendUnique([...mixed, ...added.slice(pairs)], incoming)
}

/** A request that lists the cards already seen (`cardBlacklist`) continues the sample. Any other request starts a new one. */
export const samplingPolicy = (keyArgs: string[]): FieldPolicy => ({
  keyArgs,
  merge: (stored: List | undefined, incoming: List | undefined, { args }) =>
    args?.cardBlacklist ? appendUnique(stored, incoming) : interleave(stored, incoming),
})

interface PageOptions {
  /** The field of the page that holds the list. */
  list?: string
  /** The typename whose sorter orders the list after a page was appended. */
  sortedAs?: string
  /** The argument that holds the sort type, or true when there is only one order. */
  sort?: string | true
}

/** A page requested with a cursor is appended; one without a cursor replaces the list. */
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

/** Without key arguments, one list is cached for all arguments. */
export const cursorPolicy = (keyArgs: string[], options: PageOptions = {}): FieldPolicy => ({
  keyArgs: keyArgs.length > 0 && keyArgs,
  merge: (stored, incoming, field) => mergePages(stored, incoming, field.args?.cursor, options, field),
})

/**
 * Like `cursorPolicy`, for a field that takes the cursor within its `input` argument. Its result contains the page in the field
 * `pageField`.
 */
export const inputCursorPolicy = (keyArgs: string[], pageField: string, options: PageOptions = {}): FieldPolicy => ({
  keyArgs: ['input', keyArgs],
  merge: (stored, incoming, field) =>
    incoming && {
      ...stored,
      ...incoming,
      [pageField]: mergePages(stored?.[pageField], incoming[pageField], field.args?.input?.cursor, options, field),
    },
})

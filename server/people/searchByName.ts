import { nameKey } from 'qv-core/rules/searchText'
import { type Condition, slice } from '../card/children'
import type { Collection, Stored, WalkOptions } from '../store/collection'

/** Matches names that contain all words in any order, because some people write their surname first. */
function containsWords(text: string): Condition {
  const words = [...new Set(text.split(' '))]
  return { sql: words.map(() => 'instr(name, ?) > 0').join(' AND '), values: words }
}

/** Matches names that contain all words of the text, regardless of case and accents. */
export function nameContains(searchQuery: string | null | undefined): Condition | undefined {
  const text = nameKey(searchQuery)
  return text ? containsWords(text) : undefined
}

/** Exact matches come first, then names that start with the text, then names that contain all its words. Without a text, finds all. */
export function* searchByName<Item extends Stored>(
  collection: Collection<Item>,
  searchQuery: string | null | undefined,
  options: WalkOptions<Item>,
): Generator<Item> {
  const text = nameKey(searchQuery)
  if (!text) return yield* collection.walk(options)
  const others = containsWords(text)
  const steps: Condition[] = [
    { sql: 'name = ?', values: [text] },
    { sql: 'instr(name, ?) = 1 AND name <> ?', values: [text, text] },
    { sql: `instr(name, ?) <> 1 AND ${others.sql}`, values: [text, ...others.values] },
  ]
  for (const { sql, values } of steps)
    yield* collection.walk({ ...options, sql: `(${options.sql ?? '1'}) AND ${sql}`, values: [...(options.values ?? []), ...values] })
}

export const bestMatches = <Item extends Stored>(
  collection: Collection<Item>,
  searchQuery: string | null | undefined,
  options: WalkOptions<Item>,
  limit: number,
) => slice(searchByName(collection, searchQuery, options), limit, 0)

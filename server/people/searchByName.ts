import { nameKey } from 'qv-core/rules/searchText'
import { type Condition, slice } from '../card/children'
import type { Collection, Stored, WalkOptions } from '../store/collection'

/** Some write the surname first. */
function containsWords(text: string): Condition {
  const words = [...new Set(text.split(' '))]
  return { sql: words.map(() => 'instr(name, ?) > 0').join(' AND '), values: words }
}

/** People or groups whose name holds the words of a text, however they are written. */
export function nameContains(searchQuery: string | null | undefined): Condition | undefined {
  const text = nameKey(searchQuery)
  return text ? containsWords(text) : undefined
}

/** Who is called just so comes first, then whose name begins like it, then the others. */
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

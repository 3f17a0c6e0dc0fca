import { nameKey } from 'qv-core/rules/searchable'
import { type Condition, slice } from '../card/children'
import type { Collection, Stored, WalkOptions } from '../store/collection'

/** People or groups whose name holds a text, however it is written. */
export function named(searchQuery: string | null | undefined): Condition | undefined {
  const words = nameKey(searchQuery)
  return words ? { sql: 'instr(name, ?) > 0', values: [words] } : undefined
}

/** Who is called just so comes first, then whose name begins like it, then the others. */
export function* walkNamed<Item extends Stored>(
  collection: Collection<Item>,
  searchQuery: string | null | undefined,
  options: WalkOptions<Item>,
): Generator<Item> {
  const words = nameKey(searchQuery)
  if (!words) return yield* collection.walk(options)
  for (const step of ['name = ?', 'instr(name, ?) = 1 AND name <> ?', 'instr(name, ?) > 1']) {
    const values = step.match(/\?/g)!.map(() => words)
    yield* collection.walk({ ...options, sql: `(${options.sql ?? '1'}) AND ${step}`, values: [...(options.values ?? []), ...values] })
  }
}

export const bestNamed = <Item extends Stored>(
  collection: Collection<Item>,
  searchQuery: string | null | undefined,
  options: WalkOptions<Item>,
  limit: number,
) => slice(walkNamed(collection, searchQuery, options), limit, 0)

import { nameKey } from 'qv-core/utilities/searchable'
import type { Condition } from '../card/children'
import type { Collection, Stored, WalkOptions } from '../store/collection'

/** People or groups whose name holds a text, however it is written. */
export function named(searchQuery: string | null | undefined): Condition | undefined {
  const words = nameKey(searchQuery)
  return words ? { sql: 'instr(name, ?) > 0', values: [words] } : undefined
}

/** The first few of them: who is called just so, then whose name begins like it, then the others. */
export function bestNamed<Item extends Stored>(
  collection: Collection<Item>,
  searchQuery: string | null | undefined,
  options: WalkOptions<Item>,
  limit: number,
): Item[] {
  const words = nameKey(searchQuery)
  const steps = words ? ['name = ?', 'instr(name, ?) = 1', 'instr(name, ?) > 1'] : ['1']
  const found = new Set<Item>()
  for (const step of steps) {
    const sql = `(${options.sql ?? '1'}) AND ${step}`
    const values = [...(options.values ?? []), ...(words ? [words] : [])]
    for (const item of collection.walk({ ...options, sql, values })) {
      found.add(item)
      if (found.size === limit) return [...found]
    }
  }
  return [...found]
}

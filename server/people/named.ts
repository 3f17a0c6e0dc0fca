import type { Condition } from '../card/children'
import { folded } from '../records'

/** People or groups whose name holds a text, whatever its case and accents. */
export function named(searchQuery: string | null | undefined): Condition | undefined {
  const words = folded(searchQuery?.trim())
  return words ? { sql: 'instr(name, ?) > 0', values: [words] } : undefined
}

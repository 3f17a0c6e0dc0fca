/** Looks up a key from outside in a table. Inherited properties such as "constructor" are ignored. */
export const lookUp = <Value>(table: Record<string, Value>, key: string | null | undefined): Value | undefined =>
  Object.hasOwn(table, key ?? '') ? table[key ?? ''] : undefined

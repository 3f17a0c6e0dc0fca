/** Looks up an untrusted key in a table. Inherited properties such as "constructor" are ignored. */
export const lookUp = <Value>(table: Record<string, Value>, key: string | null | undefined): Value | undefined =>
  Object.hasOwn(table, key ?? '') ? table[key ?? ''] : undefined

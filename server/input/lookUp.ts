/** Looks up a key from outside in a table. Inherited properties such as "constructor" are ignored. */
export const lookUp = <Value>(table: Record<string, Value>, word: string | null | undefined): Value | undefined =>
  Object.hasOwn(table, word ?? '') ? table[word ?? ''] : undefined

/** What a table of ours has for a word from outside. What every object inherits, such as "constructor", is no entry. */
export const lookUp = <Value>(table: Record<string, Value>, word: string | null | undefined): Value | undefined =>
  Object.hasOwn(table, word ?? '') ? table[word ?? ''] : undefined

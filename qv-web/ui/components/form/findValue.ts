/** What stands under a key anywhere in a record; the first find counts, and a nested one may come first. */
export function findValue(object: unknown, key: string): unknown {
  if (typeof object !== 'object' || object === null) return undefined
  for (const [name, value] of Object.entries(object)) {
    const found = name === key ? value : findValue(value, key)
    if (name === key || (found !== undefined && found !== null)) return found ?? undefined
  }
}

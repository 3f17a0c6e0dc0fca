/** Finds a key at any depth of a record. The search is depth-first, so a nested match may come before one further up. */
export function findValue(object: unknown, key: string): unknown {
  if (typeof object !== 'object' || object === null) return undefined
  for (const [name, value] of Object.entries(object)) {
    const found = name === key ? value : findValue(value, key)
    if (name === key || (found !== undefined && found !== null)) return found ?? undefined
  }
}

/** Removes null entries from all lists, because lists in results can't contain any. */
export function withoutNulls<Value>(value: unknown): Value {
  if (Array.isArray(value)) return value.filter((each) => each !== null && each !== undefined).map(withoutNulls) as Value
  if (!value || typeof value !== 'object') return value as Value
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, withoutNulls(each)])) as Value
}

/** The values to filter by. Undefined if the list is empty, which means that nothing is filtered out. */
export function filterValues<Item>(list: readonly (Item | null | undefined)[] | null | undefined): Item[] | undefined {
  const values = list?.filter((each) => each !== null && each !== undefined)
  return values?.length ? values : undefined
}

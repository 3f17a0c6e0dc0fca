import { useState } from 'react'

/** What is known, or was at last: somebody may be writing about a record that is taken from him meanwhile. */
export function useLastKnown<Value>(value: Value | null | undefined) {
  const [last, setLast] = useState(value)
  if (value && value !== last) setLast(value)
  return value ?? last
}

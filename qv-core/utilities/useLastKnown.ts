import { useState } from 'react'

/** The value, or the last one that wasn't empty. A record may become inaccessible while the user is still writing about it. */
export function useLastKnown<Value>(value: Value | null | undefined) {
  const [last, setLast] = useState(value)
  if (value && value !== last) setLast(value)
  return value ?? last
}

import { useDebouncedState } from 'qv-core/utilities/timers'
import { useEffect, useEffectEvent } from 'react'
import { useEventFilters } from './useEventFilters'

/** A filter that changes with every keystroke or step. The URL, and with it the list, is updated once the value settles. */
export function useDebouncedFilter(name: 'search' | 'distance', inAddress: string) {
  const [value, settled, setValue] = useDebouncedState(inAddress)
  const { change } = useEventFilters()
  const write = useEffectEvent(() => {
    if (settled !== inAddress) change({ [name]: settled })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what was typed is written
  useEffect(() => write(), [settled])
  return [value, setValue] as const
}

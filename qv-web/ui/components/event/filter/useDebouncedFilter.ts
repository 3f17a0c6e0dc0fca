import { useDebouncedState } from 'qv-core/utilities/timers'
import { useEffect, useEffectEvent } from 'react'
import { useEventFilters } from './useEventFilters'

/** A filter that changes with every keystroke or step. The URL, and with it the list, is updated once the value settles. */
export function useDebouncedFilter(name: 'search' | 'distance', urlValue: string) {
  const [value, debounced, setValue] = useDebouncedState(urlValue)
  const { change } = useEventFilters()
  const updateUrl = useEffectEvent(() => {
    if (debounced !== urlValue) change({ [name]: debounced })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the URL changes only after the user has changed the value
  useEffect(() => updateUrl(), [debounced])
  return [value, setValue] as const
}

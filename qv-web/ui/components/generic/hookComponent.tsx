import { memo, useLayoutEffect } from 'react'

/**
 * A component that uses a hook and reports what it gives: the hook's code can then be loaded later than that of those
 * who wait for it.
 */
export function hookComponent<Value>(useValue: () => Value) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once, when its module loads.
  function Reporter({ report }: { report(value: Value): void }) {
    const value = useValue()
    useLayoutEffect(() => report(value))
    return null
  }
  // Drawn again only for itself, else each report would bring the next.
  return memo(Reporter)
}

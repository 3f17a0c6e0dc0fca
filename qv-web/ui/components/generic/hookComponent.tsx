import { memo, useLayoutEffect } from 'react'

/** A component that calls a hook and reports its value. The hook's code can thus be loaded later than the components that use it. */
export function hookComponent<Value>(useValue: () => Value) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once, when its module loads.
  function Reporter({ report }: { report(value: Value): void }) {
    const value = useValue()
    useLayoutEffect(() => report(value))
    return null
  }
  // Memoized: a report re-renders the parent, which would cause the next report.
  return memo(Reporter)
}

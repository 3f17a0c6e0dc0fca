import { createContext, useContext } from 'react'

/** Creates a context. Returns a hook that reads it, and its provider. */
export function createCtx<Value>() {
  const Context = createContext<Value | undefined>(undefined)
  // biome-ignore lint/correctness/noComponentHookFactories: a context is created once, when its module loads.
  function useCtx(): Value {
    const value = useContext(Context)
    if (value === undefined) throw new Error('useCtx must be inside a Provider with a value')
    return value
  }
  return [useCtx, Context.Provider] as const
}

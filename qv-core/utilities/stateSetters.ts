import { freeze, produce } from 'immer'

// Setters for one key of a state object. With a key and a value, they set the value. With only a key, they return a setter for it.

/** A new value, or an Immer recipe that edits a draft of the old one. */
type Update<Value> = Value | ((value: Value) => unknown)

interface KeySetter<State> {
  <Key extends keyof State>(key: Key, value: Update<State[Key]>): void
  <Key extends keyof State>(key: Key): (value: Update<State[Key]>) => void
}

type Apply<State> = (key: keyof State, value: unknown) => void

const withOptionalValue = <State>(apply: Apply<State>) =>
  ((...call: [keyof State, unknown?]) =>
    call.length > 1 ? apply(call[0], call[1]) : (value: unknown) => apply(call[0], value)) as KeySetter<State>

const applyEdit = (current: unknown, value: unknown) => (typeof value === 'function' ? produce(current, value as () => void) : value)

type SetByRecipe<State> = (recipe: (draft: State) => void) => void
type SetByFunction<State> = (next: (state: State) => State) => void

/**
 * `outer` tells which functions `setState` takes: Immer recipes ('editing'), or functions that return the new state ('plain'). `inner`
 * tells the same about functions that callers pass as a value.
 */
export function createSetter<State extends object>(
  setState: SetByRecipe<State> | SetByFunction<State>,
  outer: 'editing' | 'plain' = 'editing',
  inner: 'editing' | 'plain' = 'editing',
): KeySetter<State> {
  const next = (current: unknown, value: unknown) =>
    inner === 'plain' && typeof value === 'function' ? value(current) : applyEdit(current, value)
  return withOptionalValue<State>((key, value) =>
    outer === 'plain'
      ? (setState as SetByFunction<State>)((state) => ({ ...state, [key]: next(state[key], value) }))
      : (setState as SetByRecipe<State>)((draft) => {
          draft[key] = next(draft[key], value) as State[keyof State]
        }),
  )
}

const store = <State extends object>(draft: State, key: keyof State, value: unknown) => {
  draft[key] = (typeof value === 'function' ? applyEdit(draft[key], value) : freeze(value, true)) as State[keyof State]
}

/** Called without a key, it returns a setter that takes both key and value. */
function withOptionalKey<State>(apply: Apply<State>, call: [keyof State, unknown?] | []) {
  const setter = withOptionalValue(apply)
  return call.length > 0 ? (setter as (...call: unknown[]) => unknown)(...call) : (key: keyof State, value: unknown) => apply(key, value)
}

/** For state setters that take a function returning the new state, such as React's. */
export const createImmutableSetter = <State extends object>(setState: SetByFunction<State>, ...call: [keyof State, unknown?] | []) =>
  withOptionalKey<State>((key, value) => setState((state) => produce(state, (draft) => store(draft as State, key, value))), call)

/** For state setters that take an Immer recipe. */
export const createRecipeSetter = <State extends object>(setState: SetByRecipe<State>, ...call: [keyof State, unknown?] | []) =>
  withOptionalKey<State>((key, value) => setState((draft) => store(draft, key, value)), call)

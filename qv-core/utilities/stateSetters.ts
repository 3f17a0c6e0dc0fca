import { freeze, produce } from 'immer'

// Setters for one key of a state record. Each applies a value at once, or gives the function that takes it later.

/** A new value, or a function that edits a working copy of the old one in place. */
type Update<Value> = Value | ((value: Value) => unknown)

interface KeySetter<State> {
  <Key extends keyof State>(key: Key, value: Update<State[Key]>): void
  <Key extends keyof State>(key: Key): (value: Update<State[Key]>) => void
}

type Apply<State> = (key: keyof State, value: unknown) => void

const nowOrLater = <State>(apply: Apply<State>) =>
  ((...call: [keyof State, unknown?]) =>
    call.length > 1 ? apply(call[0], call[1]) : (value: unknown) => apply(call[0], value)) as KeySetter<State>

const edited = (current: unknown, value: unknown) => (typeof value === 'function' ? produce(current, value as () => void) : value)

type SetByRecipe<State> = (recipe: (draft: State) => void) => void
type SetByFunction<State> = (next: (state: State) => State) => void

/**
 * The outer mode says whether the state setter takes a function that edits a working copy or one that returns a new
 * state; the inner mode says the same of a function given as value.
 */
export function createSetter<State extends object>(
  setState: SetByRecipe<State> | SetByFunction<State>,
  outer: 'editing' | 'plain' = 'editing',
  inner: 'editing' | 'plain' = 'editing',
): KeySetter<State> {
  const next = (current: unknown, value: unknown) =>
    inner === 'plain' && typeof value === 'function' ? value(current) : edited(current, value)
  return nowOrLater<State>((key, value) =>
    outer === 'plain'
      ? (setState as SetByFunction<State>)((state) => ({ ...state, [key]: next(state[key], value) }))
      : (setState as SetByRecipe<State>)((draft) => {
          draft[key] = next(draft[key], value) as State[keyof State]
        }),
  )
}

const store = <State extends object>(draft: State, key: keyof State, value: unknown) => {
  draft[key] = (typeof value === 'function' ? edited(draft[key], value) : freeze(value, true)) as State[keyof State]
}

/** With key and value it applies at once, with a key it waits for the value, with neither for both. */
function withOptionalKey<State>(apply: Apply<State>, call: [keyof State, unknown?] | []) {
  const setter = nowOrLater(apply)
  return call.length > 0 ? (setter as (...call: unknown[]) => unknown)(...call) : (key: keyof State, value: unknown) => apply(key, value)
}

/** For a state setter that takes a new state, such as the component framework's own. */
export const createImmutableSetter = <State extends object>(setState: SetByFunction<State>, ...call: [keyof State, unknown?] | []) =>
  withOptionalKey<State>((key, value) => setState((state) => produce(state, (draft) => store(draft as State, key, value))), call)

/** For a state setter that takes a function editing a working copy. */
export const createRecipeSetter = <State extends object>(setState: SetByRecipe<State>, ...call: [keyof State, unknown?] | []) =>
  withOptionalKey<State>((key, value) => setState((draft) => store(draft, key, value)), call)

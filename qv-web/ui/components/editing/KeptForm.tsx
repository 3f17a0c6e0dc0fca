import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { isSame } from 'qv-core/rules/changes'
import { createContext, type ReactNode, use, useEffect, useState } from 'react'
import { ClosingContext } from '../../dsc/overlay/useClosing'
import { type BegunPart, unsentForm, useInHand } from './unsentForm'

interface Memory {
  /** The person leaves the form to come back to it. */
  hold(): void
  isKept(): boolean
  isFoundAgain: boolean
  find(name: string): BegunPart | undefined
  keep(name: string, part: BegunPart): void
  forget(): void
}

const MemoryContext = createContext<Memory | undefined>(undefined)

interface KeptFormProps {
  /** What is filled in: the kind of a new card, or what is done with the record. */
  type: string
  /** Where something is made, or the id of the record that is changed. */
  place: string
  children: ReactNode
}

/** What is filled in of the form inside is there again after a reload or a new login, until the person leaves the form. */
export function KeptForm({ type, place, children }: KeptFormProps) {
  const { currentUser } = useCurrentUser()
  const { watch, whenClosed } = use(ClosingContext)
  useInHand(place)
  const [memory] = useState(() => {
    const unsent = unsentForm(currentUser?._id, place)
    const found = unsent.read()
    let parts = found?.type === type ? found.parts : {}
    const isFoundAgain = Object.keys(parts).length > 0
    let [isKept, isHeld] = [isFoundAgain, false]
    const memory: Memory = {
      isFoundAgain,
      isKept: () => isKept,
      find: (name) => parts[name],
      keep(name, part) {
        parts = { ...parts, [name]: part }
        const isBegun = Object.values(parts).some(({ first, state }) => !isSame(first, state))
        if (!isBegun) return memory.forget()
        isKept = true
        unsent.keep({ type, parts })
      },
      hold() {
        isHeld = true
      },
      forget() {
        // Another form may have something there.
        if (isKept && !isHeld) unsent.keep(undefined)
        isKept = false
      },
    }
    return memory
  })
  // Nobody may have touched the fields since, but there is something to lose.
  useEffect(() => watch?.(() => (memory.isKept() ? {} : undefined), false), [memory, watch])
  useEffect(() => {
    // When the login has ended, it wasn't the person who left.
    const end = () => getSessionToken() && memory.forget()
    const stop = whenClosed?.(end)
    return () => {
      stop?.()
      end()
    }
  }, [memory, whenClosed])
  return <MemoryContext value={memory}>{children}</MemoryContext>
}

/** For a link out of a form that leads back to it in the end. */
export function useHeldForm() {
  const memory = use(MemoryContext)
  return () => memory?.hold()
}

/** Whether the form begins with what somebody had written there before. */
export const useIsFoundAgain = () => use(MemoryContext)?.isFoundAgain ?? false

/**
 * The state of a form, or of a part of it with this name, and what it began with: others may have changed the record since.
 * Both are kept where a `KeptForm` stands around it.
 */
export function useKeptState<State>(name: string, initial: State | (() => State)) {
  const memory = use(MemoryContext)
  const [begun] = useState(() => {
    const found = memory?.find(name) as BegunPart<State> | undefined
    if (found) return found
    const first = initial instanceof Function ? initial() : initial
    return { first, state: first }
  })
  const [state, setState] = useState(begun.state)
  useEffect(() => memory?.keep(name, { first: begun.first, state }), [memory, name, begun, state])
  return [state, setState, begun.first] as const
}

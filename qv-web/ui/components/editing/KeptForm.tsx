import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { isSame } from 'qv-core/rules/changes'
import { createContext, type ReactNode, use, useEffect, useState } from 'react'
import { ClosingContext } from '../../dsc/overlay/useClosing'
import { type BegunPart, unsentForm, useInHand } from './unsentForm'

/** Storing a long text at every letter would be felt. */
const PAUSE = 1000

/** What somebody fills in of one form. It is stored soon, and at once when the page goes. */
function createMemory(userId: string | undefined, type: string, place: string) {
  const unsent = unsentForm(userId, place)
  const found = unsent.read()
  let parts = found?.type === type ? found.parts : {}
  const isFoundAgain = Object.keys(parts).length > 0
  let isKept = isFoundAgain
  let isHeld = false
  let storing: ReturnType<typeof setTimeout> | undefined

  function store() {
    if (storing) unsent.keep({ type, parts })
    clearTimeout(storing)
    storing = undefined
  }
  function forget() {
    clearTimeout(storing)
    storing = undefined
    // Another form may have something there.
    if (isKept) unsent.keep(undefined)
    isKept = false
  }
  return {
    isFoundAgain,
    isKept: () => isKept,
    find: (name: string): BegunPart | undefined => parts[name],
    keep(name: string, part: BegunPart) {
      if (parts[name] && isSame(parts[name], part)) return
      parts = { ...parts, [name]: part }
      if (Object.values(parts).every(({ first, state }) => isSame(first, state))) return forget()
      isKept = true
      storing ??= setTimeout(store, PAUSE)
    },
    /** The person leaves the form to come back to it. */
    hold() {
      isHeld = true
    },
    store,
    /** When the login has ended, it isn't the person who leaves. */
    leave: () => (isHeld || !getSessionToken() ? store() : forget()),
  }
}

type Memory = ReturnType<typeof createMemory>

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
  const [memory] = useState(() => createMemory(currentUser?._id, type, place))
  // Nobody may have touched the fields since, but there is something to lose.
  useEffect(() => watch?.(() => (memory.isKept() ? {} : undefined), false), [memory, watch])
  useEffect(() => {
    const stop = whenClosed?.(memory.leave)
    addEventListener('pagehide', memory.store)
    // A phone drops a page that is out of sight without another word.
    document.addEventListener('visibilitychange', memory.store)
    return () => {
      removeEventListener('pagehide', memory.store)
      document.removeEventListener('visibilitychange', memory.store)
      stop?.()
      memory.leave()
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

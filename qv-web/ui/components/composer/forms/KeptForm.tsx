import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { createContext, type ReactNode, use, useEffect, useState } from 'react'
import { ClosingContext } from '../../../dsc/overlay/useClosing'
import { type FormPlace, unsentForm } from './unsentForm'

interface Memory {
  find(name: string): unknown
  keep(name: string, part: unknown): void
}

const MemoryContext = createContext<Memory | undefined>(undefined)

/** What is filled in of the form inside is there again after a reload or a new login, until the person leaves the form. */
export function KeptForm({ type, chapter, groupId, children }: FormPlace & { type: string; children: ReactNode }) {
  const { currentUser } = useCurrentUser()
  const { watch } = use(ClosingContext)
  const [{ unsent, begun, memory }] = useState(() => {
    const unsent = unsentForm(currentUser?._id, { chapter, groupId })
    const found = unsent.read()
    const begun = found?.type === type ? found.parts : undefined
    const memory: Memory = { find: (name) => begun?.[name], keep: (name, part) => unsent.keep(type, name, part) }
    return { unsent, begun, memory }
  })
  // Nobody has touched the fields since, but there is something to lose.
  useEffect(() => (begun ? watch?.(() => ({}), false) : undefined), [begun, watch])
  useEffect(
    () => () => {
      // When the login has ended, it wasn't the person who left.
      if (getSessionToken()) unsent.forget()
    },
    [unsent],
  )
  return <MemoryContext value={memory}>{children}</MemoryContext>
}

/** The state of a form, or of a part of it with this name: kept where a `KeptForm` stands around it. */
export function useKeptState<State>(name: string, initial: State | (() => State)) {
  const memory = use(MemoryContext)
  const [begin] = useState(() => {
    const found = memory?.find(name) as State | undefined
    return { isFound: found !== undefined, state: found ?? (initial instanceof Function ? initial() : initial) }
  })
  const [state, setState] = useState<State>(begin.state)
  useEffect(() => {
    if (begin.isFound || state !== begin.state) memory?.keep(name, state)
  }, [memory, name, begin, state])
  return [state, setState] as const
}

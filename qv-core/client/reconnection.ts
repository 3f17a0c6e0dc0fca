import { useEffect, useEffectEvent } from 'react'

const listeners = new Set<() => void>()

/** Told by the socket when it is there again after a break. */
export function tellReconnected() {
  for (const listener of listeners) listener()
}

/** Calls back after the socket was away: what happened meanwhile was told to nobody and has to be asked for. */
export function useReconnection(catchUp: () => void) {
  const listener = useEffectEvent(catchUp)
  useEffect(() => {
    const call = () => listener()
    listeners.add(call)
    return () => {
      listeners.delete(call)
    }
  }, [])
}

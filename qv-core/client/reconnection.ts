import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'

const listeners = new Set<(isFirst: boolean) => void>()
const watchers = new Set<() => void>()
let isAway = false

/** Told by the socket when it has lost the server, and with what it was there again, or for the first time. */
export function setConnectionState(state: 'away' | 'first' | 'again') {
  isAway = state === 'away'
  for (const watcher of watchers) watcher()
  if (!isAway) for (const listener of listeners) listener(state === 'first')
}

/**
 * Calls back after the socket was away: what happened meanwhile was told to nobody and has to be asked for. So has what
 * happened between a screen's own question and the first connection, where `withFirst` says that nothing may be missing.
 */
export function useReconnection(catchUp: () => void, { withFirst = false } = {}) {
  const listener = useEffectEvent((isFirst: boolean) => {
    if (!isFirst || withFirst) catchUp()
  })
  useEffect(() => {
    const call = (isFirst: boolean) => listener(isFirst)
    listeners.add(call)
    return () => {
      listeners.delete(call)
    }
  }, [])
}

function watch(watcher: () => void) {
  watchers.add(watcher)
  addEventListener('online', watcher)
  addEventListener('offline', watcher)
  return () => {
    watchers.delete(watcher)
    removeEventListener('online', watcher)
    removeEventListener('offline', watcher)
  }
}

/** Why nothing new comes: the device has no network, or the server doesn't answer. */
export const useConnectionLoss = () => useSyncExternalStore(watch, () => (navigator.onLine ? (isAway ? 'server' : undefined) : 'network'))

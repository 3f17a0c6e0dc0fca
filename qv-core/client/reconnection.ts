import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'

const listeners = new Set<(isFirst: boolean) => void>()
const watchers = new Set<() => void>()
let isServerLost = false

/** Called by the socket when it loses the server, connects for the first time, or reconnects. */
export function setConnectionState(state: 'lost' | 'connected' | 'reconnected') {
  isServerLost = state === 'lost'
  for (const watcher of watchers) watcher()
  if (!isServerLost) for (const listener of listeners) listener(state === 'connected')
}

/**
 * Calls `catchUp` after the socket has reconnected, because events from the meantime aren't delivered later. With `withFirst`, also after
 * the first connection: something may have happened between the screen's query and the start of its subscription.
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

/** Why no updates arrive: the device is offline, or the server doesn't respond. */
export const useConnectionLoss = () =>
  useSyncExternalStore(watch, () => (navigator.onLine ? (isServerLost ? 'server' : undefined) : 'network'))

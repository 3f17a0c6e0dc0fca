import { sleep } from 'qv-core/utilities/timers'

const KEY = 'jwt'

const listeners = new Set<() => void>()
const notifyListeners = () => {
  for (const listener of listeners) listener()
}

// The token is read from storage on every call, because another window may have changed it.

/** The session token, or null when nobody is logged in. */
export const getSessionToken = (): string | null => localStorage.getItem(KEY)

/** The content of the token. It is also available when the server no longer accepts the token. */
export function readSessionToken(token = getSessionToken()): { userId?: string; issued?: number } {
  const [body = ''] = token?.split('.') ?? []
  try {
    return JSON.parse(atob(body.replaceAll('-', '+').replaceAll('_', '/')))
  } catch {
    return {}
  }
}

export const getSessionUserId = (token = getSessionToken()) => readSessionToken(token).userId

export function setSessionToken(token: string) {
  localStorage.setItem(KEY, token)
  notifyListeners()
}

export function removeSessionToken() {
  localStorage.removeItem(KEY)
  notifyListeners()
}

const RENEWAL = 'jwt-renewal'
/** How often the window that renews the token signals that it is still open, in ms. */
const HEARTBEAT = 5000
/** After this long without a signal, in ms, the window must have been closed during the renewal. */
const HEARTBEAT_TIMEOUT = 20_000

/**
 * Wraps requests that invalidate the token, until this window has removed or replaced it. Meanwhile, no window of this browser treats the
 * user as logged out.
 */
export async function renewLogin<Result>(renew: () => Promise<Result>): Promise<Result> {
  const sendHeartbeat = () => localStorage.setItem(RENEWAL, String(Date.now()))
  sendHeartbeat()
  const heartbeat = setInterval(sendHeartbeat, HEARTBEAT)
  try {
    return await renew()
  } finally {
    clearInterval(heartbeat)
    localStorage.removeItem(RENEWAL)
  }
}

/** Waits until no window is renewing the token. */
export async function waitForRenewal() {
  while (Date.now() - Number(localStorage.getItem(RENEWAL)) < HEARTBEAT_TIMEOUT) await sleep(100)
}

/** Calls back when the token changes in this window: on every login, renewal and logout. */
export function onLoginChange(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Calls back when the token changes in another window. The new token may belong to the same user. */
export function onLoginChangeElsewhere(listener: (isSamePerson: boolean) => void) {
  // The key is null when the whole storage was cleared.
  const handleStorage = ({ key, oldValue, newValue }: StorageEvent) =>
    (key === KEY || key === null) && listener(newValue !== null && getSessionUserId(oldValue) === getSessionUserId(newValue))
  addEventListener('storage', handleStorage)
  return () => removeEventListener('storage', handleStorage)
}

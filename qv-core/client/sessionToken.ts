import { sleep } from 'qv-core/utilities/timers'

const KEY = 'jwt'

const listeners = new Set<() => void>()
const notifyListeners = () => {
  for (const listener of listeners) listener()
}

// Nothing is kept in memory: the next request takes whatever is stored by then.

/** The login token, or null when nobody is logged in. */
export const getSessionToken = (): string | null => localStorage.getItem(KEY)

/** The id of whoever is logged in, or was until the server no longer knew the token: it stands in there. */
export function getSessionOwner(token = getSessionToken()): string | undefined {
  const [body = ''] = token?.split('.') ?? []
  try {
    return JSON.parse(atob(body.replaceAll('-', '+').replaceAll('_', '/'))).userId
  } catch {
    return undefined
  }
}

export function setSessionToken(token: string) {
  localStorage.setItem(KEY, token)
  notifyListeners()
}

export function removeSessionToken() {
  localStorage.removeItem(KEY)
  notifyListeners()
}

const RENEWAL = 'jwt-renewal'
/** The window that does it tells so again and again, since it may be closed meanwhile. */
const HEARTBEAT = 5000
const HEARTBEAT_TIMEOUT = 20_000

/** For what ends the login and brings a new one: until then no window of this browser takes the person for logged out. */
export async function renewLogin<Result>(renew: () => Promise<Result>): Promise<Result> {
  const tellAll = () => localStorage.setItem(RENEWAL, String(Date.now()))
  tellAll()
  const telling = setInterval(tellAll, HEARTBEAT)
  try {
    return await renew()
  } finally {
    clearInterval(telling)
    localStorage.removeItem(RENEWAL)
  }
}

/** Waits while the login is renewed, in whichever window. */
export async function waitForRenewal() {
  while (Date.now() - Number(localStorage.getItem(RENEWAL)) < HEARTBEAT_TIMEOUT) await sleep(100)
}

/** Calls back when somebody logs in or out in this window. */
export function onLoginChange(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Calls back when the login changes in another window of this browser. It may be a new one of the same person. */
export function onLoginChangeElsewhere(listener: (isSamePerson: boolean) => void) {
  // A cleared storage names no key.
  const hear = ({ key, oldValue, newValue }: StorageEvent) =>
    (key === KEY || key === null) && listener(newValue !== null && getSessionOwner(oldValue) === getSessionOwner(newValue))
  addEventListener('storage', hear)
  return () => removeEventListener('storage', hear)
}

const KEY = 'jwt'

const listeners = new Set<() => void>()
const tell = () => {
  for (const listener of listeners) listener()
}

// Nothing is kept in memory: the next request takes whatever is stored by then.

/** The login token, or null when nobody is logged in. */
export const getSessionToken = (): string | null => localStorage.getItem(KEY)

/** The id of whoever is logged in, or was until the server no longer knew the token: it stands in there. */
export function getSessionOwner(): string | undefined {
  const [body = ''] = getSessionToken()?.split('.') ?? []
  try {
    return JSON.parse(atob(body.replaceAll('-', '+').replaceAll('_', '/'))).userId
  } catch {
    return undefined
  }
}

export function setSessionToken(token: string) {
  localStorage.setItem(KEY, token)
  tell()
}

export function removeSessionToken() {
  localStorage.removeItem(KEY)
  tell()
}

/** Calls back when somebody logs in or out in this window. */
export function onLoginChange(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Calls back when somebody logs in or out in another window of this browser. */
export function onLoginChangeElsewhere(listener: () => void) {
  // A cleared storage names no key.
  const hear = ({ key }: StorageEvent) => (key === KEY || key === null) && listener()
  addEventListener('storage', hear)
  return () => removeEventListener('storage', hear)
}

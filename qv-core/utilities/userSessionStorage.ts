const PREFIX = 'unsent '

/** The number of logouts on this page. Late writes of a previous user are ignored. */
let logouts = 0

/**
 * An entry of the session storage for one user, such as the draft of a message. It survives a reload, and is deleted on logout and when the
 * tab is closed. Writing an empty text deletes it too.
 *
 * All drafts are stored here: of messages and comments (`outgoingDraft`), posts (`postDraft`), the sign-up (`signupStorage`) and other
 * forms (`storedFormDraft`).
 */
export function userSessionStorage(userId: string, key: string) {
  const name = `${PREFIX}${userId} ${key}`
  const logoutsBefore = logouts
  const read = () => sessionStorage.getItem(name) ?? ''
  const write = (text: string) => {
    if (logoutsBefore !== logouts) return
    try {
      if (text.trim()) sessionStorage.setItem(name, text)
      else sessionStorage.removeItem(name)
    } catch {
      // Session storage is full. The user is still warned before they leave the page.
    }
  }
  return { read, write }
}

/** Deletes the entries of all users, or of all but the given one. That user also keeps what they wrote before logging in. */
export function clearUserSessionStorage(ownId?: string) {
  if (ownId === undefined) logouts += 1
  const isOwn = (name: string) => ownId !== undefined && [`${PREFIX} `, `${PREFIX}${ownId} `].some((start) => name.startsWith(start))
  for (const name of Object.keys(sessionStorage)) if (name.startsWith(PREFIX) && !isOwn(name)) sessionStorage.removeItem(name)
}

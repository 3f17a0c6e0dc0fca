const PREFIX = 'unsent '

/** The number of logouts on this page. Late writes of a previous user are ignored. */
let logouts = 0

/**
 * Keeps a user's unsent text for one place in session storage, so that it survives a reload. It is deleted when it is sent, on logout, and
 * when the tab is closed.
 */
export function unsentText(userId: string, place: string) {
  const name = `${PREFIX}${userId} ${place}`
  const logoutsBefore = logouts
  const read = () => sessionStorage.getItem(name) ?? ''
  const keep = (text: string) => {
    if (logoutsBefore !== logouts) return
    try {
      if (text.trim()) sessionStorage.setItem(name, text)
      else sessionStorage.removeItem(name)
    } catch {
      // Session storage is full. The user is still warned before they leave the page.
    }
  }
  return { read, keep }
}

/** Deletes all unsent texts, or those of everyone but the given user. Texts written before logging in are kept for that user. */
export function forgetUnsentTexts(ownId?: string) {
  if (ownId === undefined) logouts += 1
  const isOwn = (name: string) => ownId !== undefined && [`${PREFIX} `, `${PREFIX}${ownId} `].some((start) => name.startsWith(start))
  for (const name of Object.keys(sessionStorage)) if (name.startsWith(PREFIX) && !isOwn(name)) sessionStorage.removeItem(name)
}
